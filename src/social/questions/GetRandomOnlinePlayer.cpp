/*
 * Asks the game server for a player who is online and reads the answer as an id, a Facebook id, if
 * any, and a level.
 */
#include "social/questions/GetRandomOnlinePlayer.h"

#include <nlohmann/json.hpp>

#include "engine/base/Json.h"

static std::optional<OnlinePlayer> ReadPlayer(const std::string& body) {
    const Json json = ParseJson(body);
    const std::string id = json.value("id", "");
    // The id is looked at first: an answer without one needs no level, which at() would otherwise
    // demand by throwing.
    if (id.empty() || !json.at("level").is_number_integer()) return {};
    const auto facebookId = json.find("facebookId");
    // A null counts as a guest, just as a missing field does.
    const bool isGuest = facebookId == json.end() || !facebookId->is_string();
    return OnlinePlayer{
        .id = id, .facebookId = isGuest ? "" : facebookId->get<std::string>(), .level = json["level"].get<int>()};
}

Question<OnlinePlayer> GetRandomOnlinePlayer(const std::string& userId, std::optional<int> leaderboard) {
    Question<OnlinePlayer> question{
        .page = DbScript("GetRandomOnlinePlayer.php"), .fields = {{"userId", userId}}, .read = ReadPlayer};
    if (leaderboard) question.fields.push_back({"leaderboardName", Text(*leaderboard)});
    return question;
}
