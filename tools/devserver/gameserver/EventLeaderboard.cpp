// The weekly league: letters are counted, and whoever asks for the rank gets it until told that it is known.
#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "tools/devserver/gameserver/GameServer.h"

namespace {

// Ids of leagues are long, by which the game knows them from messages.
std::string IdOf(const std::string& league) { return league + std::string(100, '-'); }

std::vector<Player> InLeague(const DeskWorld& world, const std::string& league) {
    std::vector<Player> players = world.Players();
    std::erase_if(players, [&league](const Player& one) { return league.empty() || one.league != league; });
    std::ranges::stable_sort(players, std::greater(), &Player::leagueLetters);
    return players;
}

}  // namespace

DevReply GameServerPages::IncrementEventLeaderboardProgress(DeskWorld& world, const DevRequest& request) {
    world.ChangePlayer(request.Field("userId"),
                       [&](Player& player) { player.leagueLetters += request.Number("delta"); });
    return {.body = "OK"};
}

// The neighbours of the desk join whoever asks, with letters enough to be caught up with.
DevReply GameServerPages::GetEventLeaderboardId(DeskWorld& world, const DevRequest& request) {
    const std::string league = request.Field("league");
    const std::string self = request.Field("userId");
    for (const Player& one : world.Players()) {
        if (one.id != self && !one.league.empty()) continue;
        world.ChangePlayer(one.id, [&](Player& player) {
            player.league = league;
            if (player.id != self) player.leagueLetters = 10 + 13 * (player.LastNode() % 8);
        });
    }
    return {.type = "text/plain", .body = IdOf(league)};
}

DevReply GameServerPages::GetEventLeaderboardScores(DeskWorld& world, const DevRequest& request) {
    const std::string id = request.Field("leaderboardId");
    Json rows = Json::array();
    for (const Player& one : InLeague(world, id.substr(0, id.find('-')))) {
        rows.push_back({{"userId", one.id}, {"data", one.leagueLetters}, {"fbId", one.facebookId}, {"name", one.name}});
    }
    return {.type = "application/json", .body = rows.dump()};
}

DevReply GameServerPages::CheckForEventLeaderboardRewards(DeskWorld& world, const DevRequest& request) {
    const auto player = world.FindPlayer(request.Field("userId"));
    const std::vector<Player> league = InLeague(world, player ? player->league : "");
    const auto place = player ? std::ranges::find(league, player->id, &Player::id) : league.end();
    return {.body = place == league.end() ? "0" : Text(place - league.begin() + 1)};
}

DevReply GameServerPages::ResetEventLeaderboardLastPos(DeskWorld& world, const DevRequest& request) {
    world.ChangePlayer(request.Field("userId"), [](Player& player) {
        player.league = {};
        player.leagueLetters = 0;
    });
    return {.body = "OK"};
}
