/*
 * Tells the desk's time as text, cut to whole seconds, and answers the question for an IP with the
 * fixed loopback address.
 */
#include <chrono>

#include "tools/devserver/desk/RelativeDates.h"
#include "tools/devserver/gameserver/GameServer.h"

DevReply GameServerPages::ServerTime(DeskWorld&, const DevRequest&) {
    return {.type = "text/plain", .body = DateText(std::chrono::floor<std::chrono::seconds>(DeskTime::Now()))};
}

DevReply GameServerPages::Ip(DeskWorld&, const DevRequest&) { return {.type = "text/plain", .body = "127.0.0.1"}; }
