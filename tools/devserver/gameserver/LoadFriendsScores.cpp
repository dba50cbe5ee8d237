// [{"user": {"id": , "name": , "surname": }, "score": , "rank": }]: the best few, and those around the player.
#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "tools/devserver/gameserver/GameServer.h"

DevReply GameServerPages::LoadFriendsScores(DeskWorld& world, const DevRequest& request) {
    const std::string self = request.Field("facebookId");
    const int board = request.Number("leaderboardName");
    std::vector<std::string> asked = request.List("friendIds");
    asked.push_back(self);
    std::vector<Player> players = world.PlayersOf(asked);
    std::erase_if(players, [board](const Player& one) { return !one.scores.contains(board); });
    std::ranges::stable_sort(players, std::greater(), [board](const Player& one) { return one.scores.at(board); });

    const auto own = std::ranges::find(players, self, &Player::facebookId) - players.begin();
    Json rows = Json::array();
    for (int i = 0; i < std::ssize(players); ++i) {
        const bool isNear = own < std::ssize(players) && i >= own - request.Number("topFlankingRanksLimit") &&
                            i <= own + request.Number("bottomFlankingRanksLimit");
        if (i >= request.Number("topRanksLimit") && !isNear) continue;
        const Player& player = players[static_cast<std::size_t>(i)];
        const auto person = world.FindPerson(player.facebookId);
        const std::string name = person ? person->name : player.name;
        const std::size_t blank = std::min(name.find(' '), name.size());
        const std::string surname = name.substr(std::min(name.size(), blank + 1));
        rows.push_back({{"user", {{"id", player.facebookId}, {"name", name.substr(0, blank)}, {"surname", surname}}},
                        {"score", player.scores.at(board)},
                        {"rank", i + 1}});
    }
    return {.type = "application/json", .body = rows.dump()};
}
