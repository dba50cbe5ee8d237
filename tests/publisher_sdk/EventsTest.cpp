/*
 * Follows tracked events from the call through the files on disk to the test server. Until the
 * device is registered they wait in pendingevents_v4; then they move to readyevents_v4, which is
 * empty again once all is delivered. Stored() reads those files and Arrived() tells what the
 * server got, so a test can check each stage. The last tests use an EventQueue alone, for its
 * limits and for a full disk.
 */
#include <signal.h>
#include <sys/resource.h>

#include "engine/base/Json.h"
#include "tests/publisher_sdk/PublisherTest.h"

namespace Quorvane {
namespace {

class EventsTest : public PublisherTest {
  protected:
    static IAnalytics& Analytics() { return QuorvaneSDK::Analytics(); }
    static QVEventService& Service() { return QuorvaneSDK::Instance().EventService(); }
    void StartRegistered() {
        StartGame();
        ASSERT_TRUE(FramesUntil([] { return Service().ReadyToSend(); }));
    }
    // The timer of the service passes, and all is delivered.
    static bool Deliver() {
        return FramesUntil([] { return Service().IsPendingEventsSent(); }, 1);
    }
    // All records of the run so far, as lines of a file.
    std::vector<Json> Stored(const std::string& file) const {
        std::vector<Json> records;
        std::istringstream lines(Files::Read(folder + "/qvssdata/" + file).value_or(""));
        for (std::string line; std::getline(lines, line);) records.push_back(ParseJson(line));
        return records;
    }
};

TEST_F(EventsTest, WhatHappensBeforeTheDeviceIsKnownWaitsAndThenArrives) {
    StartGame();
    Analytics().TrackCustom("early", {{"Word", "قمر"}, {"empty", ""}});
    // The event is on disk at once, but without a user_id, which is filled in after registration.
    ASSERT_FALSE(Stored("pendingevents_v4").empty());
    EXPECT_FALSE(Stored("pendingevents_v4").back().contains("user_id"));
    ASSERT_TRUE(FramesUntil([] { return Service().ReadyToSend(); }));
    Analytics().TrackCustom("late");
    EXPECT_TRUE(Stored("pendingevents_v4").empty());
    EXPECT_EQ(Stored("readyevents_v4").back()["event_name"], "late");

    ASSERT_TRUE(Deliver());
    const Json early = Arrived("early").at(0);
    EXPECT_EQ(early["Word"], "قمر");
    EXPECT_EQ(early["empty"], "");
    EXPECT_EQ(early["user_id"], QuorvaneSDK::Instance().PlayerId());
    EXPECT_EQ(early["device_qvdid"], QuorvaneSDK::Instance().Qvdid());
    EXPECT_GT(early["event_time_server"], early["event_time_local"]) << "the device's clock is years behind";
    EXPECT_EQ(Arrived("app_launch").size(), 1u) << "it may have been sent alone, too";
    EXPECT_TRUE(Arrived("app_launch")[0]["app_first_launch"]);
    EXPECT_EQ(Arrived("late").size(), 1u);
    EXPECT_TRUE(Stored("readyevents_v4").empty());
}

TEST_F(EventsTest, AnEconomyChangeAndNewStatesTravelBeforeTheirEvent) {
    StartRegistered();
    // Takes along the states that changed before, so that the purchase below carries just the new
    // install_days.
    Analytics().TrackCustom("what was new before");
    QuorvaneSDK::States()["player"].Set("install_days", 3);
    std::vector<std::string> heard;
    Analytics().OnEventTracked.Add([&](const std::string& name, const QVRecord&, const EconomyChange&,
                                       const auto& states) { heard.push_back(Text(name, " ", states.size())); });
    EconomyChange change = {{"HARD", "Coins", -5}, {"item", "Joker", 1}};
    Analytics().TrackPurchase(IAPEvent::Success,
                              {.sku = "pack_1",
                               .offerId = "offer",
                               .localRevAmount = 0.99,
                               .receipt = R"({"Store":"s","TransactionID":"t","Payload":"p"})"},
                              change);
    Analytics().TrackItemExchange({{"item", "joker", -1}});
    // The number is how many states are new with the event: one for the purchase, none for the
    // exchange.
    EXPECT_EQ(heard, (std::vector<std::string>{"iap_purchase 1", "item_exchange 0"}));

    std::vector<Json> records = Stored("readyevents_v4");
    std::vector<std::string> order;
    for (const Json& record : records) order.push_back(record["qvdb_target"]);
    // The last six records belong to the two calls: two changes, the state and the purchase, then
    // one change and the exchange. What the start of the game stored is dropped.
    order.erase(order.begin(), order.end() - 6);
    EXPECT_EQ(order, (std::vector<std::string>{"economy", "economy", "player_state", "event", "economy", "event"}));

    const Json& coins = records[records.size() - 6];
    const Json& state = records[records.size() - 4];
    const Json& purchase = records[records.size() - 3];
    EXPECT_EQ(coins["item_type"], "hard");
    EXPECT_EQ(coins["item_name"], "coins");
    EXPECT_EQ(coins["item_amount_changed"], -5);
    EXPECT_EQ(coins["economy_offer_id"], "offer");
    EXPECT_EQ(coins["economy_transaction_id"], purchase["economy_transaction_id"]);
    EXPECT_EQ(purchase["state_id_player"], state["state_id"]);
    EXPECT_EQ(purchase["iap_price_raw"], 0.99);
    EXPECT_EQ(purchase["iap_receipt"], "p");
    EXPECT_FALSE(purchase.contains("iap_currency_code"));
    EXPECT_EQ(records.back()["state_id_player"], state["state_id"]) << "the version that still holds";
}

TEST_F(EventsTest, ALongAbsenceBeginsANewSession) {
    StartRegistered();
    struct Case {
        double secondsAway;
        bool isNew;
    };
    // The limit lies between 179 and 181 seconds. A clock set back gives no usable length of
    // absence, and begins a new session too.
    for (const auto& [seconds, isNew] : {Case{179, false}, Case{181, true}, Case{-5, true}}) {
        const std::string before = Service().GetCurrentSesssionId();
        World::Tell(&Component::OnApplicationFocus, false);
        Clock::SetUtc(Clock::Utc() + std::chrono::seconds(static_cast<int>(seconds)));
        World::Tell(&Component::OnApplicationFocus, true);
        EXPECT_EQ(Service().GetCurrentSesssionId() != before, isNew) << seconds;
    }
    ASSERT_TRUE(Deliver());
    EXPECT_EQ(Arrived("focus_out").size(), 3u);
    ASSERT_EQ(Arrived("focus_in").size(), 1u);
    // Only the short absence ends with a focus_in, its 179 seconds given in milliseconds. The
    // other two begin sessions, which with the first one make three.
    EXPECT_EQ(Arrived("focus_in")[0]["focus_out_duration"], 179'000);
    EXPECT_EQ(Arrived("session_start").size(), 3u);
}

TEST_F(EventsTest, EachFailureOfTheNetworkOnlyDelays) {
    StartRegistered();
    ASSERT_TRUE(Deliver());
    for (const auto& [fault, name] : enumMembers<DevFault>) {
        if (fault == DevFault::Silent) continue;  // lasts two minutes of real time
        server.Order("/publisher/analytics/", fault);
        Analytics().TrackCustom(name);
        ASSERT_TRUE(Deliver()) << name;
        EXPECT_EQ(Arrived(name).size(), 1u) << name;
    }
    // Something has to have come twice, or the single arrivals above would not show that repeats
    // are dropped.
    EXPECT_GT(publisher->Doubles(), 0);
}

TEST_F(EventsTest, AWeekWithoutANetworkArrivesWhole) {
    StartRegistered();
    ASSERT_TRUE(Deliver());
    constexpr int days = 7, eventsADay = 1500;
    for (int day = 0; day < days; ++day) {
        EndGame();
        QuorvaneSDKConfig::UseServer("http://127.0.0.1:1/");  // nobody answers there
        Clock::SetUtc(Clock::Utc() + std::chrono::hours(20));
        StartGame();
        // The numbers run on over the days: day 2 begins at 2 * 1500 = 3000, and the last is
        // 10499. A frame of 10 seconds at every tenth event gives the service 1500 seconds a day
        // to try in vain.
        for (int i = 0; i < eventsADay; ++i) {
            Analytics().TrackCustom("played", {{"number", day * eventsADay + i}});
            if (i % 10 == 0) RunFrame(10);
        }
    }
    QuorvaneSDKConfig::UseServer(server.Url("publisher/"));
    ASSERT_TRUE(Deliver());
    const std::vector<Json> played = Arrived("played");
    ASSERT_EQ(played.size(), static_cast<std::size_t>(days * eventsADay));
    for (int i = 0; i < days * eventsADay; ++i) ASSERT_EQ(played[static_cast<std::size_t>(i)]["number"], i);
}

TEST_F(EventsTest, TheOldestGoWhenTooManyWait) {
    const Log::Capture log;
    EventQueue queue("small", 1000);
    // 200 records of 12 to 14 characters make about 2700, far over the limit of 1000.
    for (int i = 0; i < 200; ++i) queue.Add({Text("{\"number\":", i, "}")});
    EXPECT_LE(queue.Length(), 1000u);
    EXPECT_EQ(queue.Records().back(), "{\"number\":199}");
    // A batch has to begin with a whole record, not with the rest of one that was cut.
    EXPECT_EQ(queue.Send(3, 1000).find("{\"number\":"), 0u);
    EXPECT_TRUE(log.Has("oldest"));
}

TEST_F(EventsTest, WhatAFullDiskRefusesIsStoredLater) {
    const Log::Capture log;
    // A write past the file size limit raises SIGXFSZ, which ends the process by default. When it
    // is ignored, the write just fails.
    signal(SIGXFSZ, SIG_IGN);
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    {
        EventQueue queue("full");
        // The hard limit stays as it was, or the soft one could not be raised again.
        const rlimit tight{100, usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &tight);
        for (int i = 0; i < 20; ++i) queue.Add({Text("{\"number\":", i, "}")});
        // Records with one digit take 13 bytes with their line break, so 100 bytes hold seven of
        // them.
        EXPECT_LE(Stored("full").size(), 8u) << "whole lines, all readable";
        setrlimit(RLIMIT_FSIZE, &usual);
        queue.Repair();
    }
    // The first queue is gone, so all 20 records come from the file that was completed by Repair.
    EXPECT_EQ(EventQueue("full").Records().size(), 20u);
}

TEST_F(EventsTest, ABatchHasItsLimits) {
    EventQueue queue("limits");
    queue.Add(std::vector<std::string>(300, "{}"));
    // 250 records of two characters with 249 separators between them are 749.
    EXPECT_EQ(queue.Send(QVEventService::MaxEventsCountHard, QVEventService::MaxBatchSizeHard).size(), 250u * 3 - 1);
    EXPECT_EQ(queue.Waiting(), 50u);
    queue.Clear();
    // With its separator each record takes MaxEventSize. Eight fill a batch by size, long before
    // the limit of 250 records, and the ninth waits.
    queue.Add(std::vector<std::string>(9, std::string(QVEventService::MaxEventSize - 1, 'x')));
    queue.Send(QVEventService::MaxEventsCountHard, QVEventService::MaxBatchSizeHard);
    EXPECT_EQ(queue.Waiting(), 1u);
}

}  // namespace
}  // namespace Quorvane
