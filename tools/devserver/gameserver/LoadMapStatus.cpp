// {"myScores": [], "friends": [{"id": , "facebookId": , "level": }]}: how far everybody has come.
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "tools/devserver/gameserver/GameServer.h"

DevReply GameServerPages::LoadMapStatus(DeskWorld& world, const DevRequest& request) {
    const auto player = world.FindPlayer(request.Field("userId"));
    if (!player) return {.status = 404, .body = "Nobody has this id"};
    Json scores = Json::array();  // without gaps: their number tells how far the player has come
    // A node without a score is filled with 0, so scores on nodes 0 and 2 alone give three
    // entries. Leaving it out would move later scores to the wrong node.
    for (int node = 0; node <= player->LastNode(); ++node) {
        const auto score = player->scores.find(node);
        scores.push_back(score == player->scores.end() ? 0 : score->second);
    }
    Json friends = Json::array();
    for (const Player& one : world.PlayersOf(request.List("friendIds"))) {
        // The level is the last node, counted from 0, and not the number from 1 that the world
        // page shows.
        friends.push_back({{"id", one.id}, {"facebookId", one.facebookId}, {"level", one.LastNode()}});
    }
    // The sizes go into the note, apart from the body.
    const std::string note = Text(scores.size(), " scores, ", friends.size(), " friends");
    return {
        .type = "application/json", .body = JsonText(Json{{"myScores", scores}, {"friends", friends}}), .note = note};
}
