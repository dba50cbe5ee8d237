// Words that players miss in the dictionary, as one line a report for whoever looks after it.
#include "engine/base/Log.h"
#include "tools/devserver/gameserver/GameServer.h"

DevReply GameServerPages::ReportWords(DeskWorld&, const DevRequest& request) {
    const std::string words = request.Field("words");
    if (words.empty()) return {.status = 400, .body = "No words"};
    Log::Info("Reported in ", request.Field("language"), ": ", words);
    return {.body = "OK"};
}
