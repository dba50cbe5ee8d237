/*
 * Turns what happens in the game into JSON records and brings them to the server in batches.
 * TrackEvent builds the records, and AddNewEvents holds them in the pending queue until
 * ReadyToSend; then MoveToReady adds server times and ids and puts them in the ready queue. Flush
 * sends batches from there and removes them only after a good answer. OnCreate opens both queues,
 * so it must run before anything is tracked. The session's id and times go into each record, and
 * losing or regaining focus updates them.
 */
#include "publisher_sdk/events/QVEventService.h"

#include <charconv>
#include <chrono>
#include <future>
#include <unordered_set>
#include <utility>

#include "engine/base/Guid.h"
#include "engine/base/Gzip.h"
#include "engine/base/Text.h"
#include "engine/net/Reachability.h"
#include "engine/storage/Files.h"
#include "publisher_sdk/base/ConsentHelper.h"
#include "publisher_sdk/base/QVLogger.h"
#include "publisher_sdk/base/QVUtils.h"
#include "publisher_sdk/base/QuorvaneSDKConfig.h"
#include "publisher_sdk/device/QVDeviceInfo.h"
#include "publisher_sdk/device/QVTimeKeeper.h"

namespace Quorvane {
namespace {

using namespace std::string_view_literals;

// Keys in lower case; what says nothing is left out.
QVRecord Attributes(std::initializer_list<QVProperty> all) {
    QVRecord attributes;
    attributes.Reserve(all.size());
    for (const auto& [key, value] : all) {
        if (!IsMissingOrEmpty(value)) attributes.Append(ToLower(key), value);
    }
    return attributes;
}

// An absent number becomes an empty QVValue, so Attributes leaves the member out instead of
// telling a made-up 0.
template <class Number>
QVValue Known(const std::optional<Number>& number) {
    return number ? QVValue(*number) : QVValue();
}

QVValue TextValue(std::string_view text) { return std::string(text); }

// The names are found by the event's number, so their order must match that of AdEvent. A number
// past the end gives an empty name, and TrackAd then reports nothing.
std::string_view NameOfAd(AdEvent event) {
    constexpr std::string_view names[] = {"ad_willload",  "ad_didload",     "ad_failedload", "ad_willshow",
                                          "ad_didshow",   "ad_failedshow",  "ad_wasclicked", "ad_wasrewarded",
                                          "ad_wasclosed", "ad_wascompleted"};
    const auto index = static_cast<std::size_t>(event);
    return index < std::size(names) ? names[index] : ""sv;
}

// The successful kinds share one event name; the exact kind reaches only the attribution service.
// A value outside the enum, such as 3, gets an empty name, which TrackPurchase logs as an error.
std::string_view NameOfPurchase(IAPEvent kind) {
    switch (kind) {
        case IAPEvent::Success:
        case IAPEvent::SuccessAutoDetermineTestMode:
        case IAPEvent::TestPurchase:
            return "iap_purchase";
        case IAPEvent::PurchaseFailed:
            return "iap_purchasefail";
    }
    return {};
}

// A store's receipt has the part that counts in an envelope.
std::string Unpacked(const std::string& receipt) {
    if (receipt.empty()) return {};
    const auto envelope = QVRecord::FromJson(receipt);
    // A receipt {"Store":"s","TransactionID":"t","Payload":"p"} yields p. Without the first two
    // members, or with an empty payload, the whole receipt is reported as it came.
    if (!envelope || !envelope->Find("Store") || !envelope->Find("TransactionID")) {
        QVLogger::LogWarning("The receipt is not in the store's receipt format");
        return receipt;
    }
    const std::string payload = TextOf(envelope->Get("Payload"));
    return payload.empty() ? receipt : payload;
}

// As the record tells them. Its own members come first, so nothing that the game adds is mistaken for them.
struct LocalTimes {
    bool isOfEvent = true;  // else of a state
    long long time = 0;
    long long sessionStart = 0;
};
std::optional<LocalTimes> ReadTimes(std::string_view record) {
    constexpr std::string_view ending = "_time_local\":";  // of "event_time_local" or "state_time_local"
    // In {"event_time_local":1000,"session_start_time_local":400} the first hit follows "event",
    // so the record is an event's, with time 1000 and session start 400. The search relies on
    // AddSession writing the two times in this order.
    const std::size_t first = record.find(ending);
    if (first == record.npos) return {};
    const std::size_t second = record.find(ending, first + ending.size());  // of "session_start_time_local"
    if (second == record.npos) return {};
    LocalTimes times{.isOfEvent = record.substr(0, first).ends_with("event")};
    const char* end = record.data() + record.size();
    // Parsing stops at the first character that is no digit. Where no number follows, the time
    // stays 0.
    std::from_chars(record.data() + first + ending.size(), end, times.time);
    std::from_chars(record.data() + second + ending.size(), end, times.sessionStart);
    return times;
}

// What a record gets when it becomes ready.
constexpr std::size_t largestAddition = 256;
// AddServerTimes writes these texts and PendingPart searches for them. They must stay the first
// thing that a record gets when it becomes ready, or moved records are no longer recognized.
constexpr std::string_view eventTimeOnServer = ",\"event_time_server\":";
constexpr std::string_view stateTimeOnServer = ",\"state_time_server\":";

// As it was while it was pending, but for the closing brace.
std::string_view PendingPart(std::string_view record) {
    // A text that is not found gives npos, the largest value, so the smaller result is the one
    // that was found. Both {"a":1} and {"a":1,"event_time_server":5} yield {"a":1 here. The search
    // runs from the end because the additions stand there.
    const std::size_t added = std::min(record.rfind(eventTimeOnServer), record.rfind(stateTimeOnServer));
    return record.substr(0, std::min(added, record.size() - 1));
}

// A game that was killed while records moved on has them in both files.
std::vector<std::string> WithoutMoved(const std::deque<std::string>& pending, const std::deque<std::string>& ready) {
    // The set holds views into the strings of the ready queue, which must not change while it is
    // in use.
    std::unordered_set<std::string_view> moved;
    for (const std::string& record : ready) moved.insert(PendingPart(record));
    std::vector<std::string> left;
    for (const std::string& record : pending) {
        if (!moved.contains(PendingPart(record))) left.push_back(record);
    }
    return left;
}

}  // namespace

// ---- what happened

void QVEventService::TrackScreenChange(std::string_view next, std::string_view prev) {
    const std::string name = ToLower(next);
    TrackEvent("screen_change", Attributes({{"screen_next", name}, {"screen_prev", ToLower(prev)}}));
    // Set only after the event, whose event_location thus still names the screen the player has
    // left. Later events carry the new one.
    location = name;
}

void QVEventService::TrackMilestone(const MilestoneReached& milestone, const EconomyChange& change) {
    TrackEvent("milestone_progression",
               Attributes({{"milestone_type", milestone.type},
                           {"milestone_name", milestone.name},
                           {"milestone_version", Known(milestone.version)},
                           {"milestone_level", Known(milestone.level)},
                           {"milestone_grade", Known(milestone.grade)}}),
               change);
    const bool isKnown = milestone.level && milestone.grade;
    // The two are added as numbers: level 12 and grade 3 are told as "15".
    attribution->TrackLevelProgressEvent(isKnown ? Text(*milestone.level + *milestone.grade) : "0");
}

void QVEventService::TrackAuthConnect(AuthProvider provider, std::string_view providerId, const EconomyChange& change) {
    TrackEvent("auth_connect",
               Attributes({{"auth_provider", QVUtils::ToLowerString(provider)}, {"auth_id", TextValue(providerId)}}),
               change);
}

void QVEventService::TrackPurchase(IAPEvent kind, const PurchaseMade& purchase, const EconomyChange& change) {
    const std::string_view name = NameOfPurchase(kind);
    if (name.empty()) {
        return QVLogger::LogError(Text("IAP Purchase Tracking type not supported: ", static_cast<int>(kind)));
    }
    EconomyChange withOffer = change;
    // An offer named by the change itself wins. Otherwise the purchase's offer goes into the
    // economy records, too.
    if (withOffer.OfferId.empty()) withOffer.OfferId = purchase.offerId;
    TrackEvent(name,
               Attributes({{"iap_transaction_id", purchase.transactionId},
                           {"iap_offer_id", purchase.offerId},
                           {"iap_sku", purchase.sku},
                           {"iap_quantity", 1},
                           {"iap_price_raw", Known(purchase.localRevAmount)},
                           {"iap_currency_code", purchase.currencyIsoCode},
                           {"iap_receipt", Unpacked(purchase.receipt)},
                           {"iap_is_featured", purchase.isFeatured},
                           {"error_message", purchase.error}}),
               withOffer);
    attribution->TrackIAP(kind, purchase);
}

void QVEventService::TrackAd(AdEvent event, AdType type, std::string_view placement, const EconomyChange& change,
                             const std::optional<AdsError>& error) {
    const std::string_view name = NameOfAd(event);
    if (name.empty()) return;
    TrackEvent(name,
               Attributes({{"ad_type", QVUtils::ToLowerString(type)},
                           {"ad_placement", TextValue(placement)},
                           {"error_code", error ? QVValue(error->ErrorCode) : QVValue()},
                           {"error_message", error ? QVValue(error->Description) : QVValue()}}),
               change);
    // The service hears the screen the player is on, while the event itself tells the placement.
    attribution->TrackAdEvent(event, type, location);
}

void QVEventService::TrackDeepLink(bool isConsumed, const LinkFollowed& link) {
    TrackEvent(isConsumed ? "link_consumed" : "link_received", Attributes({{"link_source", ToLower(link.source)},
                                                                           {"link_scheme", link.scheme},
                                                                           {"link_route", link.route},
                                                                           {"link_props", link.props},
                                                                           {"link_code", link.code}}));
}

void QVEventService::TrackCustom(std::string_view eventName, const QVRecord& properties, const EconomyChange& change) {
    // These properties bypass Attributes, so their keys keep their case and empty values are not
    // filtered out here.
    TrackEvent(eventName, properties, change);
    attribution->TrackCustomEvent(eventName, properties);
}

void QVEventService::TrackLog(std::string_view level, std::string_view message, std::optional<double> completion) {
    TrackEvent("debug_log", Attributes({{"debug_level", TextValue(level)},
                                        {"debug_message", TextValue(message)},
                                        {"debug_completion", Known(completion)}}));
}

// Installations count even where no device id can be had: then it also goes out alone, as soon as the time is known.
void QVEventService::TrackAppLaunch(bool isFirstLaunch) {
    // Built without TrackEvent, so no states travel along and OnEventTracked is not raised.
    QVRecord launch = MakeEvent("app_launch", "event", {}, QVTimeKeeper::LocalInt64());
    launch.Append("app_first_launch", isFirstLaunch);
    launch.Append("app_install_id", QVDeviceInfo::InstallId());
    // Made into text once, so that the queued copy and the one sent alone have the same event_id.
    const std::string record = launch.ToJson();
    AddNewEvents({record});
    isFlushDue = true;
    attribution->TrackAppLaunch(isFirstLaunch);
    QVTimeKeeper::ServerTimeReady().OnCompleted(WhileAlive(*this, [this, record] {
        // When everything is known, the queued copy goes out with the next flush and this one is
        // not needed. Without consent nothing is sent.
        if (!ReadyToSend() && ConsentHelper::Data().Value()) Start(SendLaunch(record));
    }));
}

// ---- records

void QVEventService::AddSession(QVRecord& record, std::string_view timeKey, long long time) const {
    // This time comes before the session's start because ReadTimes takes the first as the record's
    // own and the second as the session's.
    record.Append(timeKey, time);
    record.Append("session_id", session.id);
    record.Append("session_start_time_local", session.start);
    record.Append("session_duration", time - session.start);
    record.Append("session_duration_focused", time - session.focusedStart);
}

QVRecord QVEventService::MakeEvent(std::string_view name, std::string_view target, std::string_view secondaryKey,
                                   long long time) const {
    const std::string id = NewGuid();
    QVRecord record;
    record.Reserve(32);
    record.Append("qvdb_target", TextValue(target));
    // The same id serves as primary key and as event_id. Economy records also get their
    // transaction as secondary key, which ties together all that one event changed.
    record.Append("qvdb_key_primary", id);
    record.Append("qvdb_key_secondary", secondaryKey.empty() ? QVValue() : TextValue(secondaryKey));
    record.Append("event_version", Version);
    record.Append("event_id", id);
    record.Append("event_name", TextValue(name));
    AddSession(record, "event_time_local", time);
    record.Append("event_location", location);
    return record;
}

std::string QVEventService::MakeState(const QVDataState& state, long long time) const {
    QVRecord record;
    record.Reserve(9);
    record.Append("qvdb_target", state.Name() + "_state");
    record.Append("qvdb_key_primary", state.Id());
    record.Append("qvdb_key_secondary", state.Variant().empty() ? QVValue() : QVValue(state.Variant()));
    record.Append("state_version", Version);
    AddSession(record, "state_time_local", time);
    const std::string& properties = state.ToString();
    std::string text = record.ToJson(largestAddition + properties.size());
    // Joins two JSON objects: {"a":1} has its brace replaced by a comma, and {"b":2} follows
    // without its first character, giving {"a":1,"b":2}. The properties must therefore hold at
    // least one member.
    text.back() = ',';
    return text.append(properties, 1);
}

void QVEventService::TrackEvent(std::string_view name, QVRecord attributes, const EconomyChange& change) {
    // Taken once, so that the economy records, the states and the event itself all tell the same
    // moment.
    const long long time = QVTimeKeeper::LocalInt64();
    std::vector<std::string> records;
    if (!change.IsEmpty()) {
        const std::string transaction = NewGuid();
        // Set before the event is built, so that it names the same transaction as its economy
        // records. A change of two items makes two such records with one transaction id.
        attributes.Set("economy_transaction_id", transaction);
        for (const auto& [type, item, amount] : change) {
            QVRecord record = MakeEvent("economy_change", "economy", transaction, time);
            record.Append("economy_trigger", TextValue(name));
            record.Append("economy_transaction_id", transaction);
            if (!change.OfferId.empty()) record.Append("economy_offer_id", change.OfferId);
            record.Append("item_type", type);
            record.Append("item_name", item);
            record.Append("item_amount_changed", amount);
            records.push_back(record.ToJson(largestAddition));
        }
    }
    // The states that changed become records ahead of the event, and the event refers to states
    // through idsJson.
    const QVStateStore::Capture capture = QVStateStore::Find()->CaptureStates();
    for (const auto& state : capture.changed) records.push_back(MakeState(*state, time));

    QVRecord event = MakeEvent(name, "event", {}, time);
    for (const auto& [attribute, value] : attributes) {
        if (!event.Find(attribute)) event.Append(attribute, value);  // the record's own members stand
    }
    // Those who listen have no use for the versions of states.
    std::string text = event.ToJson(largestAddition + capture.idsJson.size());
    // Goes in just before the closing brace, so a text that is not empty must begin with a comma.
    text.insert(text.size() - 1, capture.idsJson);
    records.push_back(std::move(text));
    AddNewEvents(std::move(records));
    // Raised last: the event is already queued when listeners hear of it, and whatever they track
    // in turn comes after it.
    OnEventTracked.Raise(std::string(name), event, change, capture.changed);
}

// ---- from pending to ready

bool QVEventService::ReadyToSend() const {
    // MoveToReady writes the player's id, the device's id and server times into the records, so
    // all of them must be known first. A reset of the clock makes this false again until a new
    // time is learned.
    return QVTimeKeeper::ServerTimeReady().Completed() && QuorvaneSDKConfig::Find() && ConsentHelper::Data().Value() &&
           !QVDeviceInfo::Qvdid().empty() && !IsMissingOrEmpty(QVStateStore::Find()->Value("user", "user_id"));
}

void QVEventService::AddNewEvents(std::vector<std::string> records) {
    // While something is missing, records wait here unchanged. Flush later calls this with an
    // empty list just to move them on.
    if (!ReadyToSend()) return pending->Add(std::move(records));
    if (!pending->Records().empty()) {
        // Older records go in front, so the order of events is kept. They are copied, not moved,
        // because the pending queue must hold them until the ready queue has them.
        records.insert(records.begin(), pending->Records().begin(), pending->Records().end());
    }
    if (records.empty()) return;
    MoveToReady(std::move(records));
    if (!pending->Records().empty()) pending->Clear();  // only now: a crash in between makes doubles, and loses nothing
    // Only ever sets the flag, so a flush that was already asked for is not forgotten.
    isFlushDue |= ready->Waiting() > MaxEventsCountSoft || ready->Length() >= MaxBatchSizeSoft;
}

void QVEventService::MoveToReady(std::vector<std::string> records) {
    // Read at the time of the move: events from before the player's id was known get the id that
    // holds now.
    const std::string player = TextOf(QVStateStore::Find()->Value("user", "user_id"));
    const std::string device = QVDeviceInfo::Qvdid();
    const auto add = [](std::string& record, bool isEvent, std::string_view member, const std::string& value) {
        // The states of player and device have their own.
        const bool hasOwn = !isEvent && record.find(Text("\"", member, "\":")) != record.npos;
        if (!hasOwn) AppendJsonMember(record, member, value);
    };
    for (std::string& record : records) {
        const bool isEvent = AddServerTimes(record);
        add(record, isEvent, "user_id", player);
        add(record, isEvent, "device_qvdid", device);
        record += '}';
    }
    // Measured only now, since the added members count as well. A record that is too big is left
    // out for good, as AddNewEvents clears the pending queue afterwards.
    std::erase_if(records, [](const std::string& record) {
        const bool isTooBig = record.size() >= MaxEventSize;
        if (isTooBig) QVLogger::LogError("event too big", QVLogger::When::Later);
        return isTooBig;
    });
    ready->Add(std::move(records));
}

// Opens the record again, as more members may follow. False: it is a state.
bool QVEventService::AddServerTimes(std::string& record) {
    // A record whose times cannot be read counts as an event at the start of the current session.
    const LocalTimes times =
        ReadTimes(record).value_or(LocalTimes{.time = session.start, .sessionStart = session.start});
    // Without the closing brace more members can be appended; each caller must add it again. With
    // a difference of 50, a local time of 1000 is written as 1050.
    record.pop_back();
    record += times.isOfEvent ? eventTimeOnServer : stateTimeOnServer;
    record += Text(QVTimeKeeper::LocalToServerInt64(times.time));
    AppendJsonMember(record, "session_start_time_server", SessionStartOnServer(times.sessionStart));
    return times.isOfEvent;
}

// The same for all records of a session, however the clocks are corrected meanwhile.
long long QVEventService::SessionStartOnServer(long long localStart) {
    // A start of 1000 converted with a difference of 50 stays 1050, even if the difference becomes
    // 70 later. Only the latest start is remembered, which suits records that come session by
    // session.
    if (knownSessionStart.first != localStart) {
        knownSessionStart = {localStart, QVTimeKeeper::LocalToServerInt64(localStart)};
    }
    return knownSessionStart.second;
}

// ---- on their way

Routine QVEventService::FlushRegularly() {
    while (true) {
        co_await Seconds(FlushInterval);
        // Lets OnUpdate try again, too. After a failure it would otherwise hold back until this
        // interval ends or the game loses focus.
        isServerAway = false;
        pending->Repair();
        ready->Repair();
        co_await Flush();
    }
}

void QVEventService::OnUpdate() {
    // Records that arrive during a flush set the flag again, and the next flush starts once the
    // running one is over.
    if (isFlushDue && !isFlushing && !isServerAway) Start(Flush());
}

Routine QVEventService::Flush() {
    // Two at once would both count records of the same queue as under way, and the first answer
    // would remove those of the other.
    if (isFlushing) co_return;
    struct Mark {
        QVEventService& service;
        explicit Mark(QVEventService& owner) : service(owner) { service.isFlushing = true; }
        // Runs at every way out of the coroutine. After HaveArrived no record is under way, so
        // HaveFailed then changes nothing; after a failure it makes the batch wait again.
        ~Mark() {
            service.ready->HaveFailed();  // unless it has arrived
            service.isFlushing = false;
        }
    };
    const Mark mark(*this);
    do {
        // Cleared before the pending records are moved, because AddNewEvents may set it again.
        isFlushDue = false;
        AddNewEvents({});  // those that had to wait
        const QuorvaneSDKConfig* config = QuorvaneSDKConfig::Find();
        if (!config || !ReadyToSend()) co_return;
        isServerAway = !Reachability::CanReach(config->apiHost);
        if (isServerAway) co_return;
        const std::string events = ready->Send(MaxEventsCountHard, MaxBatchSizeHard);
        if (events.empty()) co_return;
        const std::string body = MakeBody(events);
        // A large batch would cost a frame.
        std::future<std::string> packed = std::async(std::launch::async, [&body] { return Gzip::Compress(body); });
        // Asks without waiting, once per round, so the game goes on while the batch is packed.
        co_await Until([&packed] { return packed.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
        const auto answer = Post(packed.get());
        co_await Until([&answer] { return answer->Completed(); });
        isServerAway = answer->False();
        if (isServerAway) co_return;
        // Only a good answer removes the batch, from memory and in time from the file. The loop
        // goes on while more than MaxEventsCountSoft records wait; a smaller rest is left for a
        // later flush.
        ready->HaveArrived();
    } while (ready->Waiting() > MaxEventsCountSoft);
}

// The record is taken by value because the coroutine outlives the call that started it.
Routine QVEventService::SendLaunch(std::string record) {
    const QuorvaneSDKConfig* config = QuorvaneSDKConfig::Find();
    // Giving up here loses nothing: the copy in the queue still goes out once everything is known.
    if (!config || !Reachability::CanReach(config->apiHost)) co_return;
    // Adds only the server times. The ids of player and device are left out, as one of them may be
    // what is missing.
    AddServerTimes(record);
    record += '}';
    const auto answer = Post(Gzip::Compress(MakeBody(record)));
    co_await Until([&answer] { return answer->Completed(); });
}

// Gives {"game_id":"g","is_test":false,"events":[...]}, where the events are one record or several
// already joined by commas. The config must exist.
std::string QVEventService::MakeBody(std::string_view events) const {
    std::string body = "{";
    body.reserve(events.size() + 100);
    AppendJsonMember(body, "game_id", QuorvaneSDKConfig::Find()->qvGameId);
    AppendJsonMember(body, "is_test", QVDeviceInfo::IsTestDevice());
    body += ",\"events\":[";
    body += events;
    body += "]}";
    return body;
}

// The body must already be packed with gzip, as the headers declare it so.
std::shared_ptr<ApiRequest::Answer> QVEventService::Post(std::string packed) {
    const QuorvaneSDKConfig& config = *QuorvaneSDKConfig::Find();
    return ApiRequest::Send(*this, {.url = Text(config.apiHost, "/analytics/", config.qvGameId, "/v", Version),
                                    .post = std::move(packed),
                                    .headers = {{"Content-Type", "application/json"}, {"Content-Encoding", "gzip"}},
                                    .longestSeconds = 120,
                                    .needsProof = true});
}

// ---- sessions

void QVEventService::OnCreate() {
    for (const char* old : {"ready.events", "pending.events"}) Files::Delete(QVSStream::PathOf(old));
    pending = std::make_unique<EventQueue>("pendingevents_v4");
    ready = std::make_unique<EventQueue>("readyevents_v4");
    // Doubles need records in both queues, since AddNewEvents fills the ready one before it clears
    // the pending one. With A, B and C pending and A and B ready, only C is left to wait.
    if (!pending->Records().empty() && !ready->Records().empty()) {
        std::vector<std::string> left = WithoutMoved(pending->Records(), ready->Records());
        if (left.size() < pending->Records().size()) {
            pending->Clear();
            if (!left.empty()) pending->Add(std::move(left));
        }
    }
}

void QVEventService::BeginSession() {
    const long long now = QVTimeKeeper::LocalInt64();
    // Replaced before the event is tracked, so that session_start already belongs to the new
    // session.
    session = {.id = NewGuid(), .start = now, .focusedStart = now};
    TrackEvent("session_start", {});
}

void QVEventService::OnApplicationFocus(bool hasFocus) {
    const long long now = QVTimeKeeper::LocalInt64();
    if (!hasFocus) {
        awaySince = now;
        TrackEvent("focus_out", {});
        isServerAway = false;
        // Android may end a process in the background, so the records go out now and not at the
        // next interval.
        Start(Flush());
    } else if (awaySince) {  // else this is the start
        // Zero means that the game is not away. Resetting it here keeps a second gain of focus
        // from counting the same absence again.
        ReturnAfter(now - std::exchange(awaySince, 0));
    }
}

void QVEventService::ReturnAfter(long long milliseconds) {
    // A negative absence means that the clock was set back meanwhile. An absence of exactly
    // SessionTimeout still continues the session.
    if (milliseconds < 0 || milliseconds > SessionTimeout) {
        // Comes first, so that the new session's events wait in the pending queue until a server
        // time is known again, and are not converted with the old difference.
        QVTimeKeeper::ResetSync();
        BeginSession();
    } else {
        // Moves the start by the absence. In a session begun at 1000 and left from 1500 to 1800 it
        // becomes 1300, so at 2000 the duration is 1000 and the focused one 700. Done before the
        // event, so that focus_in leaves out the absence, too.
        session.focusedStart += milliseconds;
        TrackEvent("focus_in", Attributes({{"focus_out_duration", milliseconds}}));
    }
}

}  // namespace Quorvane
