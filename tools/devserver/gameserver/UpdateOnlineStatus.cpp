// {"friendsStatus": [{"id": , "facebookId": , "isOnline": , "language": }]}. Whoever asks is online himself.
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "tools/devserver/gameserver/GameServer.h"

DevReply GameServerPages::UpdateOnlineStatus(DeskWorld& world, const DevRequest& request) {
    // Comes before the friends are looked up, so their state is judged with the asker already
    // marked as seen. The steady clock does not jump when the computer's time is set. An id that
    // nobody has is passed over, and the friends are still listed.
    world.ChangePlayer(request.Field("userId"), [](Player& player) { player.seen = std::chrono::steady_clock::now(); });
    Json friends = Json::array();
    for (const Player& one : world.PlayersOf(request.List("friendIds"))) {
        friends.push_back({{"id", one.id},
                           {"facebookId", one.facebookId},
                           {"isOnline", DeskWorld::IsOnline(one)},
                           {"language", one.language}});
    }
    return {.type = "application/json", .body = JsonText(Json{{"friendsStatus", friends}})};
}

DevReply GameServerPages::GetRandomOnlinePlayer(DeskWorld& world, const DevRequest& request) {
    // Takes the first player in the world's order who is online and is not the asker.
    for (const Player& one : world.Players()) {
        if (one.id == request.Field("userId") || !DeskWorld::IsOnline(one)) continue;
        return {.type = "application/json",
                .body = JsonText(Json{{"id", one.id}, {"facebookId", one.facebookId}, {"level", one.LastNode()}})};
    }
    // An empty object says that nobody else is online.
    return {.type = "application/json", .body = "{}"};
}
