// What outside services learn of the game, and what they don't.
#include "engine/base/Json.h"
#include "publisher_sdk/trackers/AttributionTracker.h"

#include "publisher_sdk/fronts/Campaigns.h"
#include "publisher_sdk/vendors/LocalAttribution.h"
#include "tests/publisher_sdk/PublisherTest.h"

namespace Quorvane {
namespace {

using Lines = std::vector<std::string>;

class TrackersTest : public PublisherTest {
  protected:
    // The answer is static and would otherwise decide where the player of the next test came from.
    ~TrackersTest() override { LocalAttribution::answer.reset(); }
    // Waits until both the campaigns and the registration are ready, lets one event carry the
    // first states away, and only then deletes the journal. In this order the tests find nothing
    // but lines they caused themselves.
    void StartAll() {
        StartGame();
        ASSERT_TRUE(FramesUntil([] { return QuorvaneSDK::Crm().CrmInitialized().Completed() && IsRegistered(); }));
        Analytics().TrackCustom("settled");  // all states have travelled now
        Forget();
    }
    static void Forget() { Files::Delete(Journal::File()); }
    static IAnalytics& Analytics() { return QuorvaneSDK::Analytics(); }
    // The details of the only line with this beginning.
    static Json Details(std::string_view beginning) {
        // What follows the first brace is read as JSON. With no line found the result is an empty
        // value, so the test reports the failure and goes on instead of reaching into an empty
        // list.
        const Lines lines = Told(beginning);
        EXPECT_EQ(lines.size(), 1u) << beginning;
        return lines.empty() ? Json() : ParseJson(lines[0].substr(lines[0].find('{')));
    }
};

TEST_F(TrackersTest, EventsArriveWithoutWhatOnlyTheMakersServersUse) {
    StartAll();
    // The two changes differ only in capitals and are summed under one name: -100 + 40 = -60. The
    // list of types further down still has an entry for each.
    Analytics().TrackCustom("shop", {{"level", 7}}, {{"hard", "coins", -100}, {"Hard", "Coins", 40}});
    for (const char* service : {"campaigns", "product"}) {
        const Json event = Details(Text(service, " event shop"));
        EXPECT_EQ(event["level"], 7);
        EXPECT_TRUE(event.contains("event_location"));
        EXPECT_EQ(event["economy_change"], R"({"hard_coins":-60})") << "the same item twice is one sum";
        // These fields belong to the maker's own servers and have to be taken out before an event
        // goes to either service.
        for (const char* own : {"user_id", "session_id", "event_name", "qvdb_target", "state_id_device"}) {
            EXPECT_FALSE(event.contains(own)) << service << " " << own;
        }
    }
    EXPECT_EQ(Details("product event shop")["economy_types"], Json({"hard", "hard"}));
    QuorvaneSDK::Instance().EventService().TrackLog("Warning", "low memory");
    EXPECT_TRUE(Told("debug_log").empty());
}

TEST_F(TrackersTest, OfTheStatesTheyLearnWhatConcernsThePlayer) {
    StartAll();
    QuorvaneSDK::States()["player"].Set("install_days", 3);
    QuorvaneSDK::States()["tech"].Set("tech_fps_average", 30);
    QuorvaneSDK::States().GetState("offer", "summer").Set("price", 5);
    // Changed states are told along with the next event, so one has to be sent.
    Analytics().TrackCustom("now");
    // The player's state goes to both services. The technical one goes to neither, and the offer,
    // a state with a variant, reaches the campaigns alone, as an event.
    EXPECT_EQ(Told("player {"),
              (Lines{R"(campaigns player {"install_days":3})", R"(product player {"install_days":3})"}));
    EXPECT_EQ(Told("price"), Lines{R"(campaigns event update_offer {"price":5})"});
}

TEST_F(TrackersTest, PurchasesAreTold) {
    StartAll();
    const PurchaseMade coins = {.sku = "coins_3",
                                .localRevAmount = 37.5,
                                .currencyIsoCode = "SAR",
                                .receipt = R"({"json":"{}","signature":"s"})",
                                .transactionId = "t 1"};
    // A failed purchase carries the same details but must not count as income.
    Analytics().TrackPurchase(IAPEvent::PurchaseFailed, coins);
    EXPECT_TRUE(Told("test-purchase").empty());
    Analytics().TrackPurchase(IAPEvent::Success, coins);
    EXPECT_EQ(Details("campaigns purchase Purchase")["price"], 37.5);
    const Json attribution = Details("attribution event test-purchase");
    EXPECT_EQ(attribution["revenue"], 37.5);
    EXPECT_EQ(attribution["transaction_id"], "t%201") << "escaped as in an address";
    // The player's totals are told some frames later than the purchase itself.
    ASSERT_TRUE(FramesUntil([] { return !Told("total_purchases").empty(); }));
    // The product service counts in dollars: 37.5 riyals at 3.75 to the dollar are 10. The other
    // two were told the 37.5 of the local currency.
    EXPECT_EQ(Details("product revenue coins_3")["dollars"], 10);
    EXPECT_EQ(Details("product player adds {\"total_spend")["total_spend"], 10);

    QuorvaneSDK::States()["device"].Set("device_is_test", true);
    Analytics().TrackPurchase(IAPEvent::Success, coins);
    // The journal wasn't emptied in between, so the one line is that of the first purchase.
    EXPECT_EQ(Told("test-purchase").size(), 1u) << "nobody pays on a test device";
}

TEST_F(TrackersTest, TheAdvertisersHearOfAdsThatWereSeen) {
    StartAll();
    struct Case {
        AdEvent event;
        AdType type;
        const char* told;
    };
    // An empty text means that nothing is told. A rewarded video is complete with its reward, so
    // its closing goes by another name. An interstitial has no reward and is complete when closed;
    // its own WasCompleted stays silent, or it would count twice.
    for (const auto& [event, type, told] : {Case{AdEvent::WillShow, AdType::RewardedVideo, ""},
                                            {AdEvent::DidShow, AdType::RewardedVideo, "ad_view"},
                                            {AdEvent::WasRewarded, AdType::RewardedVideo, "ad_completed"},
                                            {AdEvent::WasClosed, AdType::RewardedVideo, "wasclosed"},
                                            {AdEvent::WasClosed, AdType::Interstitial, "ad_completed"},
                                            {AdEvent::WasCompleted, AdType::Interstitial, ""}}) {
        Forget();
        Analytics().TrackAd(event, type, "endgame");
        if (*told) {
            EXPECT_EQ(Details("event test-ad")["evtname_sub"], told);
        } else {
            EXPECT_TRUE(Told("event test-ad").empty());
        }
    }
}

TEST_F(TrackersTest, WhoCameByALinkIsLedOn) {
    // The tokens differ by one character: with five no link is reported, with six there is one
    // event. The network's name is noted in both cases.
    for (const auto& [token, links] : {std::pair("abc12", 0u), std::pair("abc123", 1u)}) {
        EndGame();
        Forget();
        // Has to be set before the start, when the game asks where the player came from.
        LocalAttribution::answer = Attribution{.network = "Friends", .trackerToken = token};
        StartGame();
        for (int i = 0; i < 3; ++i) RunFrame();
        EXPECT_EQ(TextOf(QuorvaneSDK::States().Value("attribution", "attribution_network")), "Friends");
        EXPECT_EQ(Told("product event link_received").size(), links) << token;
    }
}

// A refusal holds from run to run, and nobody outside hears anything.
TEST_F(TrackersTest, AfterARefusalNothingLeavesTheDevice) {
    StartAll();
    ConsentHelper::Data().SetValue(false);
    Analytics().TrackCustom("refused");
    EndGame();
    // The run has ended, so the preferences are opened again from the same folder. The refusal has
    // to be found there before anything is sent.
    Preferences::Open(folder + "/preferences.db");
    QuorvaneSDK::Instance().Initialize();
    Analytics().TrackCustom("refused");
    Analytics().TrackMilestone({.type = "ftue", .name = "level"});
    // Ten seconds of game time, so that senders which wait a while would have shown themselves.
    for (int i = 0; i < 100; ++i) RunFrame(0.1);
    // The empty beginning fits any line, so the whole journal has to be empty.
    EXPECT_EQ(Told(""), Lines{});
    EXPECT_TRUE(Arrived("refused").empty());
    ConsentHelper::Data().SetValue(true);
    Analytics().TrackCustom("agreed");
    // Consent given later holds from then on: what was tracked during the refusal was dropped, not
    // kept for sending.
    EXPECT_EQ(Told("event refused"), Lines{});
    EXPECT_EQ(Told("product event agreed").size(), 1u);
}

}  // namespace
}  // namespace Quorvane
