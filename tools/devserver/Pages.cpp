#include "tools/devserver/Pages.h"

#include <charconv>
#include <chrono>
#include <cstdio>

#include "engine/base/Text.h"
#include "engine/storage/Files.h"
#include "tools/devserver/DevServer.h"

namespace {

template <class Number>
Number NumberField(const DevRequest& request, std::string_view name, Number otherwise) {
    const std::string text = request.Field(name);
    std::from_chars(text.data(), text.data() + text.size(), otherwise);
    return otherwise;
}

std::string UtcNow() {
    using namespace std::chrono;
    const auto now = floor<seconds>(system_clock::now());
    const year_month_day date(floor<days>(now));
    const hh_mm_ss time(now - floor<days>(now));
    char text[40];
    std::snprintf(text, sizeof text, "%04d-%02u-%02uT%02d:%02d:%02d", static_cast<int>(date.year()),
                  static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()),
                  static_cast<int>(time.hours().count()), static_cast<int>(time.minutes().count()),
                  static_cast<int>(time.seconds().count()));
    return text;
}

DevReply FileReply(const std::string& folder, std::string_view name) {
    // Names with ".." could lead out of the folder.
    const auto bytes = name.find("..") == name.npos ? Files::Read(Text(folder, "/", name)) : std::nullopt;
    if (!bytes) return {.status = 404, .body = "There is no such file"};
    return {.type = "application/octet-stream", .body = *bytes};
}

}  // namespace

void AddGamePages(DevServer& server) {
    server.Add("/ping_do_not_delete.html", [](const DevRequest&) { return DevReply{.body = "ok"}; });
    server.Add("/serverTime.php", [](const DevRequest&) { return DevReply{.type = "text/plain", .body = UtcNow()}; });
}

void AddTroublePages(DevServer& server) {
    const std::string longText(100'000, 'x');

    server.Add("/echo", [](const DevRequest& request) {
        return DevReply{.type = "text/plain", .body = request.body, .headers = {{"X-Method", request.method}}};
    });
    server.Add("/status", [](const DevRequest& request) {
        const int status = NumberField(request, "code", 500);
        return DevReply{.status = status, .body = Text("This is a page of status ", status)};
    });
    server.Add("/moved", [](const DevRequest& request) {
        return DevReply{.status = 302, .headers = {{"Location", request.Field("to")}}};
    });
    server.Add("/slow", [longText](const DevRequest& request) {
        return DevReply{.body = longText,
                        .secondsBefore = NumberField(request, "seconds", 0.0),
                        .bytesPerSecond = NumberField<std::size_t>(request, "speed", 100'000)};
    });
    server.Add("/stalled", [longText](const DevRequest& request) {
        return DevReply{.body = longText, .stallsAfter = NumberField<std::size_t>(request, "after", 1000)};
    });
    server.Add("/broken", [longText](const DevRequest&) { return DevReply{.body = longText, .breaksAfter = 1000}; });
}

void AddFiles(DevServer& server, const std::string& folder, const std::string& root) {
    server.Add(root, [folder, root](const DevRequest& request) {
        return FileReply(folder, std::string_view(request.path).substr(root.size()));
    });
}

void AddAllPages(DevServer& server) {
    AddGamePages(server);
    AddReportWords(server);
    AddTroublePages(server);
    AddMediaPages(server);
    AddFiles(server, "tools/devserver/music", "/AssetBundles/Music/");
}
