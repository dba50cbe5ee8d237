// Events from the moment they happen until the publisher's server has them. They are pending until device, player and
// the servers' time are known, then ready, and go out in batches. At each step they are in a file: neither a crash nor
// weeks without a network lose one, and the server knows those that come twice by their ids.
#pragma once

#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/ClassInfo.h"
#include "publisher_sdk/base/ApiRequest.h"
#include "publisher_sdk/events/AttributionCalls.h"
#include "publisher_sdk/events/EventQueue.h"
#include "publisher_sdk/events/IAnalytics.h"

namespace Quorvane {

class QVEventService : public Component, public IAnalytics {
  public:
    static constexpr int Version = 4;
    static constexpr std::size_t MaxEventSize = 64'000;       // a longer record is dropped
    static constexpr std::size_t MaxEventsCountSoft = 25;     // more than these don't wait for the timer
    static constexpr std::size_t MaxBatchSizeSoft = 128'000;  // nor does so much
    static constexpr std::size_t MaxEventsCountHard = 250;    // in one batch
    static constexpr std::size_t MaxBatchSizeHard = 512'000;
    static constexpr double FlushInterval = 30;           // seconds of game time
    static constexpr long long SessionTimeout = 180'000;  // a longer absence begins a new session

    void TrackScreenChange(std::string_view next, std::string_view prev) override;
    void TrackMilestone(const MilestoneReached& milestone, const EconomyChange& change) override;
    void TrackFtueCompleted() override { attribution->TrackTutorialComplete(); }
    void TrackAuthConnect(AuthProvider provider, std::string_view providerId, const EconomyChange& change) override;
    void TrackPurchase(IAPEvent kind, const PurchaseMade& purchase, const EconomyChange& change) override;
    void TrackItemExchange(const EconomyChange& change) override { TrackEvent("item_exchange", {}, change); }
    void TrackCustomerServiceAction(std::string_view action) override {
        attribution->TrackCustomerServiceAction(action);
    }
    void TrackAd(AdEvent event, AdType type, std::string_view placement, const EconomyChange& change,
                 const std::optional<AdsError>& error) override;
    void TrackDeepLink(bool isConsumed, const LinkFollowed& link) override;
    void TrackCustom(std::string_view eventName, const QVRecord& properties, const EconomyChange& change) override;
    void TrackLog(std::string_view level, std::string_view message, std::optional<double> completion = {});
    void TrackAppLaunch(bool isFirstLaunch);
    void BeginSession();  // the first one, once everybody listens; later ones begin by themselves

    void SetAttribution(std::unique_ptr<AttributionCalls> calls) { attribution = std::move(calls); }

    // Everything that a server needs to know of an event is known.
    bool ReadyToSend() const;
    const std::string& GetCurrentSesssionId() const { return session.id; }
    std::size_t GetPendingEventsLeft() const { return pending->Waiting(); }
    std::size_t GetReadyEventsLeft() const { return ready->Waiting(); }
    bool IsPendingEventsSent() const { return pending->Records().empty() && ready->Records().empty(); }

    void OnCreate() override;
    void OnStart() override { Start(FlushRegularly()); }
    void OnUpdate() override;
    void OnApplicationFocus(bool hasFocus) override;
    void OnDestroy() override { StopAll(); }  // routines look after the queues

  private:
    struct Session {
        std::string id;
        long long start = 0;
        long long focusedStart = 0;  // moved on by the time away
    };

    void ReturnAfter(long long milliseconds);

    void TrackEvent(std::string_view name, QVRecord attributes, const EconomyChange& change = {});
    QVRecord MakeEvent(std::string_view name, std::string_view target, std::string_view secondaryKey,
                       long long time) const;
    std::string MakeState(const QVDataState& state, long long time) const;
    void AddSession(QVRecord& record, std::string_view timeKey, long long time) const;

    void AddNewEvents(std::vector<std::string> records);
    void MoveToReady(std::vector<std::string> records);
    bool AddServerTimes(std::string& record);
    long long SessionStartOnServer(long long localStart);

    Routine FlushRegularly();
    Routine Flush();
    Routine SendLaunch(std::string record);
    std::string MakeBody(std::string_view events) const;
    std::shared_ptr<ApiRequest::Answer> Post(std::string packed);

    std::unique_ptr<EventQueue> pending;
    std::unique_ptr<EventQueue> ready;
    std::unique_ptr<AttributionCalls> attribution = std::make_unique<AttributionCalls>();
    Session session;
    std::string location;  // the last screen
    long long awaySince = 0;
    std::pair<long long, long long> knownSessionStart;  // here, and on the server
    bool isFlushing = false;
    bool isFlushDue = false;
    bool isServerAway = false;  // until the timer tries again
};

}  // namespace Quorvane
