/*
 * Tells when a player was installed, in the form of DateText but with a blank for the "T":
 * "2026-12-24 00:00:00".
 */
#include "tools/devserver/desk/RelativeDates.h"
#include "tools/devserver/gameserver/GameServer.h"

DevReply GameServerPages::InstallDate(DeskWorld& world, const DevRequest& request) {
    const auto player = world.FindPlayer(request.Field("userId"));
    if (!player) return {.status = 404, .body = "Nobody has this id"};
    // DateText takes whole seconds, so any fraction is cut off.
    std::string date = DateText(std::chrono::floor<std::chrono::seconds>(player->installed));
    date[date.find('T')] = ' ';
    return {.type = "text/plain", .body = date};
}
