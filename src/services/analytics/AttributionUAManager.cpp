/*
 * Sends an attribution event under the token that belongs to its name. The token comes from a
 * table in the assets; without one the event ends as a warning in the log. Otherwise the tracker
 * gets a function that builds the event, joining the caller's parameters with the common ones.
 */
#include "services/analytics/AttributionUAManager.h"

#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/trackers/AttributionTracker.h"

using Quorvane::AttributionEvent;
using Quorvane::AttributionTracker;
using Quorvane::QuorvaneSDK;
using Quorvane::QVRecord;
using Quorvane::TextOf;

namespace {

// The table is static, so the file is read at the first call only. A table that is no object, a
// name it lacks and a token that is no string all give "".
std::string TokenOf(std::string_view name) {
    static const Json tokens = ReadJson(Files::Read("assets/settings/AttributionTokens.json").value_or(""));
    const auto token = tokens.is_object() ? tokens.find(name) : tokens.end();
    return token != tokens.end() && token->is_string() ? token->get<std::string>() : "";
}

// What all events have in common arrives escaped twice: the makers' reports expect it so.
AttributionEvent MakeEvent(const std::string& token, QVRecord parameters) {
    // Where both have a key, the caller's value stays and the common one is left out.
    for (const auto& [key, value] : AttributionTracker::CommonParameters()) {
        if (!parameters.Find(key)) parameters.Append(key, Http::Escape(TextOf(value)));
    }
    AttributionEvent event{.token = token};
    for (const auto& [key, value] : parameters) event.parameters.push_back({key, Http::Escape(TextOf(value))});
    return event;
}

}  // namespace

void AttributionUAManager::SendEvent(std::string_view name, QVRecord parameters) {
    const std::string token = TokenOf(name);
    if (token.empty()) return Log::Warning("There is no token for the attribution event ", name);
    // Token and parameters are captured as copies, so the function does not lean on this call's
    // locals.
    QuorvaneSDK::Attribution().Track([token, parameters] { return MakeEvent(token, parameters); });
}
