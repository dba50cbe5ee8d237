// One player, one score, and the list of all leaderboards.
#include <algorithm>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "tools/devserver/gameserver/DescribeUser.h"
#include "tools/devserver/gameserver/GameServer.h"

// The id is passed separately because callers differ: LoadFriendsScores shows the facebookId, the
// others the player's own id. The name is split at the first blank, so "Ann Mary Lee" becomes
// "Ann" and "Mary Lee".
Json DescribeUser(const DeskWorld& world, const Player& player, const std::string& id) {
    const auto person = world.FindPerson(player.facebookId);
    const std::string name = person ? person->name : player.name;
    // Without a blank, find gives npos, which is cut to the length: the whole name comes first and
    // the surname is empty. The second min is needed too, as substr throws when it starts beyond
    // the end.
    const std::size_t blank = std::min(name.find(' '), name.size());
    return {{"id", id}, {"name", name.substr(0, blank)}, {"surname", name.substr(std::min(name.size(), blank + 1))}};
}

DevReply GameServerPages::LoadUser(DeskWorld& world, const DevRequest& request) {
    const auto player = world.FindPlayer(request.Field("userId"));
    if (!player) return {.status = 404, .body = "Nobody has this id"};
    return {.type = "application/json", .body = JsonText(DescribeUser(world, *player, player->id))};
}

// Who hasn't played there has neither score nor rank.
DevReply GameServerPages::LoadScore(DeskWorld& world, const DevRequest& request) {
    const auto player = world.FindPlayer(request.Field("userId"));
    if (!player) return {.status = 404, .body = "Nobody has this id"};
    const int board = request.Number("leaderboardName");
    Json answer = {{"user", DescribeUser(world, *player, player->id)}};
    if (const auto score = player->scores.find(board); score != player->scores.end()) {
        // Only higher scores count, so equals share a rank: of 50, 50 and 30 the ranks are 1, 1
        // and 3. All players of the world are compared, not just friends.
        const auto isBetter = [&](const Player& other) {
            const auto theirs = other.scores.find(board);
            return theirs != other.scores.end() && theirs->second > score->second;
        };
        answer["score"] = score->second;
        answer["rank"] = 1 + std::ranges::count_if(world.Players(), isBetter);
    }
    return {.type = "application/json", .body = JsonText(answer)};
}

DevReply GameServerPages::LoadLeaderboards(DeskWorld& world, const DevRequest&) {
    // A set lists each board once and in rising order. Boards on which nobody has a score don't
    // appear.
    std::set<int> numbers;
    for (const Player& player : world.Players()) {
        for (const auto& [board, score] : player.scores) numbers.insert(board);
    }
    Json boards = Json::array();
    for (const int number : numbers) {
        // Board numbers of levels count from 0, so board 4 is described as "Level 5". The endless
        // mode has a number of its own.
        boards.push_back({{"id", number},
                          {"name", Text(number)},
                          {"description", number == Player::ENDLESS ? "Endless mode" : Text("Level ", number + 1)},
                          {"scoreType", {{"id", 1}, {"name", "points"}}},
                          {"requiresReplayData", 0},
                          {"isClosed", 0}});
    }
    return {.type = "application/json", .body = JsonText(boards)};
}
