/*
 * Writes the server's journal as plain text, one line a request: status, method, path, the fields
 * in the order they were sent, and the page's note behind a bar. Values of secret fields appear as
 * dots, though their names stay visible.
 */
#include <algorithm>
#include <array>

#include "engine/base/Text.h"
#include "tools/devserver/desk/Desk.h"

namespace {

// Not for whoever looks over a shoulder.
bool IsSecret(std::string_view field) {
    // Compared exactly, upper and lower case included.
    constexpr std::array secrets = {"access_token", "accessToken", "hash", "key", "clientKey"};
    return std::ranges::find(secrets, field) != secrets.end();
}

}  // namespace

void AddJournal(DevServer& server) {
    server.Add("/journal", [&server](const DevRequest& request) {
        std::string lines;
        for (const auto& [asked, status, note] : server.Journal()) {
            // Without a "page" field the beginning is empty, which fits every path.
            if (!asked.path.starts_with(request.Field("page"))) continue;
            lines += Text(status, " ", asked.method, " ", asked.path);
            for (const auto& [name, value] : asked.inOrder) {
                lines += Text(" ", name, "=", IsSecret(name) ? "..." : value);
            }
            lines += note.empty() ? "\n" : "  | " + note + "\n";
        }
        return DevReply{.type = "text/plain; charset=utf-8", .body = lines};
    });
}
