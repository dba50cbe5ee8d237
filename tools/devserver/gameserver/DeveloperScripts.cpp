// One key signs everything, and the same hash is good for several scripts. Those that give and take away therefore
// answer only where somebody has switched them on.
#include "tools/devserver/gameserver/GameServer.h"

static const DevReply switchedOff = {.status = 404, .body = "There is no such page", .note = "switched off"};

DevReply GameServerPages::CreateGift(DeskWorld& world, const DevRequest& request) {
    if (!world.allowsDeveloperScripts) return switchedOff;
    const int coins = request.Number("currency");
    world.ChangePlayer(request.Field("userId"), [coins](Player& player) { player.gift += coins; });
    return {.body = "OK"};
}

DevReply GameServerPages::DeleteUser(DeskWorld& world, const DevRequest& request) {
    if (!world.allowsDeveloperScripts) return switchedOff;
    world.DeletePlayer(request.Field("userId"));
    return {.body = "OK"};
}
