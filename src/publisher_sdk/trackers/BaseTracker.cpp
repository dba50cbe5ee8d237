/*
 * Listens for tracked events and hands each, with its changed states, to the service of a derived
 * tracker. Initialize subscribes and decides whether an event is dropped, held or forwarded;
 * Forward sends the states first and then the event. On the way, keys on the lists below are
 * removed, and AttributeModification may change or drop the remaining values. Events with a
 * handler of their own skip this filter, so such a handler must strip its record itself.
 */
#include "publisher_sdk/trackers/BaseTracker.h"

#include <algorithm>
#include <utility>

#include "publisher_sdk/base/ConsentHelper.h"

namespace Quorvane {
namespace {

// These states are not passed on at all, whatever their keys.
constexpr std::string_view BlacklistedStates[] = {"ops", "tech"};
constexpr std::string_view BlacklistedStateAttributes[] = {"state_id", "state_name", "state_variant", "state_expired"};
constexpr std::string_view BlacklistedEventAttributes[] = {"qvdb_target",
                                                           "qvdb_key_primary",
                                                           "qvdb_key_secondary",
                                                           "event_version",
                                                           "event_name",
                                                           "event_time_local",
                                                           "event_time_server",
                                                           "session_id",
                                                           "session_start_time_local",
                                                           "session_start_time_server",
                                                           "session_duration",
                                                           "session_duration_focused",
                                                           "iap_price_raw",
                                                           "iap_currency_code",
                                                           "user_id"};

bool IsOneOf(std::string_view name, std::span<const std::string_view> names) {
    return std::ranges::find(names, name) != names.end();
}

bool IsBlacklistedInStates(std::string_view key) { return IsOneOf(key, BlacklistedStateAttributes); }
bool IsBlacklistedInEvents(std::string_view key) {
    // Also drops the ids of states that events carry, such as "state_id_device".
    return IsOneOf(key, BlacklistedEventAttributes) || key.find("state_id_") != key.npos;
}

}  // namespace

// Calls virtual methods, so it must not run from a constructor. Setup and handlers come before the
// subscription, as an event may follow at once.
void BaseTracker::Initialize(IAnalytics& events) {
    TrackerSetup();
    handlers = CustomEventDelegates();
    events.OnEventTracked.Add(
        [this](const std::string& name, const QVRecord& record, const EconomyChange& change, const States& states) {
            // Asked anew for each event, so a service that starts late is noticed.
            IBinOnce<>& ready = TrackerReady();
            if (ready.False() || ConsentHelper::Data().IsRefused()) return;
            if (ready.Completed()) return Forward(name, record, change, states);
            // Holds copies of the record and the change, but only pointers to the states: these
            // stay alive after the store has dropped them, and their properties are read when
            // forwarded.
            ready.OnCompleted([this, name, record, change, states](const auto& ended) {
                // Asked again, because the player may have refused while the event waited.
                if (ended.Status() && !ConsentHelper::Data().IsRefused()) Forward(name, record, change, states);
            });
        });
}

void BaseTracker::Forward(const std::string& name, const QVRecord& record, const EconomyChange& change,
                          const States& states) {
    // States go first, so that the service knows them when the event arrives, even if the event
    // itself has an empty handler.
    for (const auto& state : states) ForwardState(*state);
    if (const auto own = handlers.find(name); own != handlers.end()) {
        // An empty handler swallows the event, but the return still keeps it from OnEvent.
        if (own->second) own->second(record, change);
        return;
    }
    QVRecord data = StripBlacklistedEventData(record);
    // After stripping, so what it adds passes neither the list nor AttributeModification.
    ApplyEcon(data, change);
    OnEvent(name, data, change);
}

void BaseTracker::ForwardState(const QVDataState& state) {
    if (IsOneOf(state.Name(), BlacklistedStates)) return;
    const QVRecord data = StripBlacklistedData(state.Properties(), IsBlacklistedInStates);
    // A state without a variant is the only one of its name; the two kinds go to different methods
    // because a service may store one and merely count the other.
    state.Variant().empty() ? OnStrippedSingletonState(state.Name(), data) : OnStrippedVariantState(state.Name(), data);
}

QVRecord BaseTracker::StripBlacklistedEventData(const QVRecord& input) {
    return StripBlacklistedData(input, IsBlacklistedInEvents);
}

QVRecord BaseTracker::StripBlacklistedData(const QVRecord& input, bool (*isBlacklisted)(std::string_view key)) {
    QVRecord stripped;
    stripped.Reserve(input.Size());
    for (const auto& [key, value] : input) {
        if (isBlacklisted(key)) continue;
        QVValue modified = AttributeModification(key, value);
        // A missing value drops the key, whether it came in missing or was made so by the derived
        // tracker.
        if (!IsMissing(modified)) stripped.Append(key, std::move(modified));
    }
    return stripped;
}

QVRecord BaseTracker::Flatten(const EconomyChange& change) {
    QVRecord flat;
    for (const auto& [type, name, amount] : change) {
        const std::string key = type + "_" + name;
        const QVValue* known = flat.Find(key);
        // Entries of -100 and 30 for type "hard" and name "coins" give "hard_coins": -70. The sums
        // must stay long long, as std::get throws on another type.
        flat.Set(key, amount + (known ? std::get<long long>(*known) : 0));
    }
    return flat;
}

void BaseTracker::ApplyEcon(QVRecord& input, const EconomyChange& change) {
    // Without a change the offer id is left out too.
    if (change.IsEmpty()) return;
    if (!change.OfferId.empty()) input.Set("economy_offer_id", change.OfferId);
    // Put in as one JSON text, so the service gets a single key however many currencies have
    // changed.
    input.Set("economy_change", Flatten(change).ToJson());
}

}  // namespace Quorvane
