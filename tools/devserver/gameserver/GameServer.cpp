#include "tools/devserver/gameserver/GameServer.h"

void AddGameServerPages(DevServer& server) { server.Add("/serverTime.php", GameServerPages::ServerTime); }
