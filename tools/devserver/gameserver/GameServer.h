// The makers' game server: a script a file, and a line in GameServer.cpp.
#pragma once

#include "tools/devserver/DevServer.h"

DevReply ServerTime(const DevRequest& request);

void AddGameServerPages(DevServer& server);
