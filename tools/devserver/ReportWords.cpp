// Words that players miss in the dictionary, as one line a report for whoever looks after it.
#include "engine/base/Log.h"
#include "tools/devserver/DevServer.h"
#include "tools/devserver/Pages.h"

void AddReportWords(DevServer& server) {
    server.Add("/SocialPlatform/DbScripts_2_15/ReportWords.php", [](const DevRequest& request) {
        const std::string words = request.Field("words");
        if (words.empty()) return DevReply{.status = 400, .body = "No words"};
        Log::Info("Reported in ", request.Field("language"), ": ", words);
        return DevReply{.body = "OK"};
    });
}
