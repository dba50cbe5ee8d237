// {"data": Base64 of {"qvdid": "", "primary_id": ...}}: a device without an id gets one, the others keep theirs.
#include <nlohmann/json.hpp>

#include "engine/base/Base64.h"
#include "engine/base/Guid.h"
#include "engine/base/Json.h"
#include "tools/devserver/publisher/Publisher.h"

DevReply Publisher::Register(const DevRequest& request) {
    const Json envelope = ReadJson(request.body);
    // In nlohmann::json, value() throws on anything but an object, so any other body counts as
    // empty data and ends at the check for a device below.
    const std::string data = envelope.is_object() ? envelope.value("data", "") : "";
    const Json device = ReadJson(Base64::Decode(data).value_or(""));
    if (!device.is_object()) return Answer(request, {.status = 400, .body = "That is no device"});

    std::string id = device.value("qvdid", "");
    // Has to be read before the next line fills the id, since the note for the journal depends on
    // it.
    const bool isNew = id.empty();
    if (isNew) id = NewGuidWithHyphens();
    const Json answer = {{"qvdid", id}, {"test_device", makesTestDevices}, {"message", ""}, {"error", ""}};
    // The answer is wrapped as the question was: JSON text, in Base64, under "data".
    return Answer(request, {.type = "application/json",
                            .body = JsonText(Json{{"data", Base64::Encode(JsonText(answer))}}),
                            .note = (isNew ? "a new device: " : "known already: ") + id});
}
