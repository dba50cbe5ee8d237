// [{"user": {"id": , "name": , "surname": }, "score": , "rank": }]: the best few, and those around the player.
#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "tools/devserver/gameserver/DescribeUser.h"
#include "tools/devserver/gameserver/GameServer.h"

DevReply GameServerPages::LoadFriendsScores(DeskWorld& world, const DevRequest& request) {
    const std::string self = request.Field("facebookId");
    const int board = request.Number("leaderboardName");
    std::vector<std::string> asked = request.List("friendIds");
    // The player is ranked among the friends, so they have to be in the same list.
    asked.push_back(self);
    std::vector<Player> players = world.PlayersOf(asked);
    // Has to come before the sort, whose at() would throw for a player without a score on this
    // board.
    std::erase_if(players, [board](const Player& one) { return !one.scores.contains(board); });
    std::ranges::stable_sort(players, std::greater(), [board](const Player& one) { return one.scores.at(board); });

    // Equals the number of players if the player has no score here; then nobody is near and only
    // the best few are listed.
    const auto own = std::ranges::find(players, self, &Player::facebookId) - players.begin();
    Json rows = Json::array();
    for (int i = 0; i < std::ssize(players); ++i) {
        // With 3 at the top, 1 above and 1 below, a player at index 9 gets the indexes 0 to 2 and
        // 8 to 10.
        const bool isNear = own < std::ssize(players) && i >= own - request.Number("topFlankingRanksLimit") &&
                            i <= own + request.Number("bottomFlankingRanksLimit");
        if (i >= request.Number("topRanksLimit") && !isNear) continue;
        const Player& player = players[static_cast<std::size_t>(i)];
        // The rank is the place among all who were compared, so it jumps where rows were left out:
        // 1, 2, 3, 9, 10, 11.
        rows.push_back({{"user", DescribeUser(world, player, player.facebookId)},
                        {"score", player.scores.at(board)},
                        {"rank", i + 1}});
    }
    return {.type = "application/json", .body = JsonText(rows)};
}
