#include "tools/devserver/gameserver/GameServer.h"

void AddGameServerPages(DevServer& server) {
    server.Add("/serverTime.php", GameServerPages::ServerTime);
    server.Add("/SocialPlatform/DbScripts_2_15/ReportWords.php", GameServerPages::ReportWords);
}
