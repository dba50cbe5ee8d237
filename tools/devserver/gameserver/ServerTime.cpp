#include <chrono>

#include "tools/devserver/desk/RelativeDates.h"
#include "tools/devserver/gameserver/GameServer.h"

DevReply GameServerPages::ServerTime(const DevRequest&) {
    return {.type = "text/plain",
            .body = DateText(std::chrono::floor<std::chrono::seconds>(std::chrono::system_clock::now()))};
}
