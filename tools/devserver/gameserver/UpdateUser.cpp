// What players and their devices tell about themselves.
#include "tools/devserver/gameserver/GameServer.h"

namespace {

DevReply Write(DeskWorld& world, const DevRequest& request, std::string Player::*field, std::string_view name) {
    const std::string value = request.Field(name);
    const bool isKnown = world.ChangePlayer(request.Field("userId"), [&](Player& player) { player.*field = value; });
    return {.body = value, .note = isKnown ? "" : "nobody has this id"};
}

}  // namespace

// Each game tells it when it has stored what came with its registration.
DevReply GameServerPages::UpdateLanguage(DeskWorld& world, const DevRequest& request) {
    world.ChangePlayer(request.Field("userId"), [](Player& player) { player.sentGift = {}; });
    return Write(world, request, &Player::language, "language");
}

DevReply GameServerPages::UpdateEmail(DeskWorld& world, const DevRequest& request) {
    return Write(world, request, &Player::email, "email");
}

DevReply GameServerPages::SetName(DeskWorld& world, const DevRequest& request) {
    return Write(world, request, &Player::name, "name");
}

// The game sends it again at each start until the answer is the same.
DevReply GameServerPages::SetCrmId(DeskWorld& world, const DevRequest& request) {
    return Write(world, request, &Player::crmId, "crmId");
}

// Somebody has logged out on a device. The account stays who it is: it may be in use on another one.
DevReply GameServerPages::ResetFbId(DeskWorld&, const DevRequest&) { return {.body = "OK"}; }
