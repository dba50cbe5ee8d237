/*
 * Builds the questions for the list of leaderboards, for one user and for one score, and reads
 * their JSON answers. Users and scores go through the readers of ReadScore.h, so the same fields
 * are required here as in the lists of friends.
 */
#include "social/questions/Leaderboards.h"

#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "social/questions/ReadScore.h"

namespace {

Leaderboard ReadLeaderboard(const Json& json) {
    // Only the id is required. Both flags come as numbers: 1 is true, 0 or a missing field false.
    Leaderboard board{.id = json.at("id").get<int>(),
                      .name = json.value("name", ""),
                      .description = json.value("description", ""),
                      .requiresReplayData = json.value("requiresReplayData", 0) != 0,
                      .isClosed = json.value("isClosed", 0) != 0};
    // Without a type the board keeps the default one, whose id is -1.
    if (const auto type = json.find("scoreType"); type != json.end()) {
        board.scoreType = {type->value("id", -1), type->value("name", "")};
    }
    return board;
}

std::optional<std::vector<Leaderboard>> ReadLeaderboards(const std::string& body) {
    const Json rows = ParseJson(body);
    if (!rows.is_array()) return {};
    std::vector<Leaderboard> boards;
    for (const Json& row : rows) boards.push_back(ReadLeaderboard(row));
    return boards;
}

}  // namespace

Question<std::vector<Leaderboard>> LoadLeaderboards() {
    return {.page = DbScript("LoadLeaderboards.php"), .isGet = true, .read = ReadLeaderboards};
}

// The optional is filled whenever reading succeeds: a missing id makes at() throw instead of
// giving nothing.
Question<User> LoadUser(const std::string& userId) {
    return {.page = DbScript("LoadUser.php"), .fields = {{"userId", userId}}, .read = [](const std::string& body) {
                return std::optional(ReadUser(ParseJson(body)));
            }};
}

Question<Score> LoadScore(const std::string& userId, const std::string& leaderboard) {
    return {.page = DbScript("LoadScore.php"),
            .fields = {{"userId", userId}, {"leaderboardName", leaderboard}},
            .read = [](const std::string& body) { return std::optional(ReadScore(ParseJson(body))); }};
}
