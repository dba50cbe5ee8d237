// {"isNewFacebookUser": , "id": , "gift": , "giftId": }: who plays on this device.
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "tools/devserver/gameserver/GameServer.h"

DevReply GameServerPages::RegisterUser(DeskWorld& world, const DevRequest& request) {
    // The parts are bound by position, so their order here must stay that of what Register
    // returns.
    const auto [id, isNew, gift] = world.Register(request.Field("deviceId"), request.Field("accessToken"));
    // Without coins the body still carries a gift of 0, and only the note leaves it out.
    return {.type = "application/json",
            .body = JsonText(Json{{"isNewFacebookUser", isNew}, {"id", id}, {"gift", gift.coins}, {"giftId", gift.id}}),
            .note = Text("player ", id, isNew ? ", new" : "", gift.coins ? Text(", ", gift.coins, " coins") : "")};
}
