// POST analytics/{game}/v4: a batch of events, packed. Those that come twice are kept once.
#include <nlohmann/json.hpp>

#include "engine/base/Gzip.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "tools/devserver/publisher/Publisher.h"

namespace {

// Values keep their JSON form and a missing one becomes "?": target "a", primary 7 and no
// secondary give "a"7? with the quotes.
std::string IdentityOf(const Json& event) {
    std::string identity;
    for (const char* key : {"qvdb_target", "qvdb_key_primary", "qvdb_key_secondary"}) {
        identity += event.contains(key) ? JsonText(event[key]) : "?";
    }
    return identity;
}

std::string NameOf(const Json& event) {
    return event.value("event_name", event.value("qvdb_target", "something without a name"));
}

}  // namespace

DevReply Publisher::Analytics(const DevRequest& request) {
    // An empty page is sent through Answer just to test the key, so that a refused request is
    // neither unpacked nor kept.
    if (DevReply refusal = Answer(request, {}); refusal.status != 200) return refusal;
    const auto text = Gzip::Decompress(request.body);
    const Json batch = ReadJson(text.value_or(""));
    // Each test guards the next one. The game named in the batch must also be the one in the path.
    const bool isBatch = batch.is_object() && batch.contains("events") && batch["events"].is_array() &&
                         request.path == Text("/publisher/analytics/", batch.value("game_id", ""), "/v4");
    if (!isBatch) return Answer(request, {.status = 400, .body = "That is no batch of events"});

    std::string note;
    for (const Json& event : batch["events"]) {
        // A repeated event is not stored again, but it is no error: the batch still succeeds, and
        // the count in the note includes it.
        if (!Keep(IdentityOf(event), JsonText(event))) note += "(again) ";
        note += NameOf(event) + " ";
    }
    return Answer(request, {.note = Text(batch["events"].size(), " records: ", note)});
}

DevReply Publisher::ShowEvents(const DevRequest&) const {
    std::string lines;
    // One event a line, in the order of arrival.
    for (const std::string& event : Events()) lines += event + "\n";
    return {.type = "text/plain; charset=utf-8", .body = lines};
}
