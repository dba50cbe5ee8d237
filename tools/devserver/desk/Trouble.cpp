/*
 * Adds pages that behave badly on demand, to try how a client copes with odd statuses, redirects,
 * slow, stalled and broken answers. Each handler only fills in a DevReply; the server acts it out.
 * Most read their settings from the request through NumberField.
 */
#include <charconv>

#include "engine/base/Text.h"
#include "tools/devserver/desk/Desk.h"

namespace {

template <class Number>
Number NumberField(const DevRequest& request, std::string_view name, Number otherwise) {
    // The text needs a name of its own, as from_chars works on pointers into it.
    const std::string text = request.Field(name);
    // Without a number at the front `otherwise` stays as it was; "12abc" gives 12.
    std::from_chars(text.data(), text.data() + text.size(), otherwise);
    return otherwise;
}

}  // namespace

void AddTroublePages(DevServer& server) {
    // Handlers take copies, so none refers to this local after the return.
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
