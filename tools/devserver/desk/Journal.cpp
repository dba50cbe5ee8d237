#include "engine/base/Text.h"
#include "tools/devserver/desk/Desk.h"

void AddJournal(DevServer& server) {
    server.Add("/journal", [&server](const DevRequest& request) {
        std::string lines;
        for (const auto& [asked, status, note] : server.Journal()) {
            if (!asked.path.starts_with(request.Field("page"))) continue;
            lines += Text(status, " ", asked.method, " ", asked.path);
            for (const auto& [name, value] : asked.fields) lines += Text(" ", name, "=", value);
            lines += note.empty() ? "\n" : "  | " + note + "\n";
        }
        return DevReply{.type = "text/plain; charset=utf-8", .body = lines};
    });
}
