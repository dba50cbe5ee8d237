// The makers' game server: a script a file, and a line in GameServer.cpp.
#pragma once

#include "tools/devserver/DevServer.h"

// Scripts are named as the game's questions, so they have a space of their own.
namespace GameServerPages {

DevReply ServerTime(const DevRequest& request);
DevReply ReportWords(const DevRequest& request);

}  // namespace GameServerPages

void AddGameServerPages(DevServer& server);
