/*
 * Shows the players of the world as plain text, a line each, and changes that world through the
 * same address. The fields of a request say what to change, and a request without them just lists.
 * Change runs before the list is made, so the answer shows the new state.
 */
#include "engine/base/Text.h"
#include "tools/devserver/desk/Desk.h"

namespace {

std::string Describe(const DeskWorld& world, const Player& player) {
    const auto person = world.FindPerson(player.facebookId);
    // Nodes count from 0 and levels from 1: last node 4 reads "level 5".
    std::string line = Text(player.id, "  ", person ? person->name : "a guest", "  level ", player.LastNode() + 1);
    if (person) line += Text("  (", person->id, ")");
    if (!player.league.empty()) line += Text("  ", player.leagueLetters, " letters in ", player.league);
    if (player.gift) line += Text("  ", player.gift, " coins wait");
    if (DeskWorld::IsOnline(player)) line += "  online";
    return line + "\n";
}

void Change(DeskWorld& world, const DevRequest& request) {
    world.ChangePlayer(request.Field("player"), [&request](Player& player) {
        player.gift += request.Number("gift");
        player.leagueLetters += request.Number("letters");
        // One period back is enough for a running league to count as over, as the leaderboard
        // scripts compare this number with the running period.
        if (request.Field("league") == "over") --player.leaguePeriod;
        if (request.Field("online") == "yes") player.seen = std::chrono::steady_clock::now() + std::chrono::hours(1);
        if (request.Field("online") == "no") player.seen = {};
    });
    // An empty list leaves the friends as they are.
    if (!request.Field("friends").empty()) world.SetFriends(request.Field("person"), request.List("friends"));
    if (!request.Field("to").empty()) {
        const std::string kind = request.Field("sends", "lifegift");
        world.Send({.id = {},
                    .from = request.Field("person"),
                    .to = request.Field("to"),
                    .message = {},
                    .data = "type=" + kind});
    }
    // `forced` and `news` count only along with a version, and all three are replaced together.
    if (!request.Field("version").empty()) {
        world.newest = {request.Field("version"), request.Field("forced") == "yes", request.Field("news")};
    }
}

}  // namespace

void AddWorldPage(DevServer& server, const std::shared_ptr<DeskWorld>& world) {
    server.Add("/world", [world](const DevRequest& request) {
        Change(*world, request);
        std::string lines;
        for (const Player& player : world->Players()) lines += Describe(*world, player);
        return DevReply{.type = "text/plain; charset=utf-8", .body = lines};
    });
}
