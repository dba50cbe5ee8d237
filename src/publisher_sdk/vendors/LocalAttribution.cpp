/*
 * Writes the start and each tracked event to the journal, and after the start reports a preset
 * attribution if there is one. The report runs as a routine of the owner.
 */
#include "publisher_sdk/vendors/LocalAttribution.h"

#include "engine/base/Text.h"
#include "publisher_sdk/vendors/Journal.h"

namespace Quorvane {

std::unique_ptr<AttributionService> AttributionService::Make(Component& owner) {
    return makeOther ? makeOther(owner) : std::make_unique<LocalAttribution>(owner);
}

void LocalAttribution::Start(const AttributionSetup& setup) {
    Journal::Write("attribution", "start",
                   {{"production", setup.isProduction}, {"buffers", setup.buffersEvents}, {"logs_all", setup.logsAll}});
    owner.Start(Answer());
}

Routine LocalAttribution::Answer() {
    co_await NextFrame();
    // Read a frame after the start, so it can still be set until then. Without one, onChanged
    // isn't called.
    if (answer) onChanged(*answer);
}

void LocalAttribution::Track(const AttributionEvent& event) {
    QVRecord details;
    for (const HttpField& field : event.parameters) details.Append(field.name, field.value);
    // The currency decides, not the amount: revenue 5 without a currency is left out.
    if (!event.currency.empty()) {
        details.Append("revenue", event.revenue);
        details.Append("currency", event.currency);
        details.Append("transaction", event.transactionId);
    }
    Journal::Write("attribution", Text("event ", event.token), details);
}

}  // namespace Quorvane
