// Three lines: the newest version, whether everybody must have it, and what is new.
#include "engine/base/Text.h"
#include "tools/devserver/gameserver/GameServer.h"

DevReply GameServerPages::Version(DeskWorld& world, const DevRequest&) {
    const auto& [version, isForced, whatsNew] = world.newest;
    return {.type = "text/plain", .body = Text(version, "\n", isForced ? "ForceUpdate" : "Optional", "\n", whatsNew)};
}
