// Advertisements from the question for consent to the last event.
#include "publisher_sdk/fronts/Advertising.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "publisher_sdk/vendors/LocalAds.h"
#include "tests/publisher_sdk/PublisherTest.h"

namespace Quorvane {
namespace {

// Plays advertisements through LocalAds and notes the tracked events as one string, so that their
// order, placements and gains are compared at once. LocalAds and AdMediation are steered by static
// members, which a test sets before the step that reads them.
class AdsTest : public PublisherTest {
  protected:
    AdsTest() {
        publisher->campaignFolder = folder + "/net";
        // The caller owns the service it gets; the test keeps a plain pointer to look into it.
        // Each start of the game makes a new service, so the pointer holds only until that game
        // ends.
        AdMediation::makeOther = [this](Component& owner) {
            auto made = std::make_unique<Service>(owner);
            service = made.get();
            return made;
        };
    }
    // These statics outlive the test, and makeOther holds a pointer to it.
    ~AdsTest() override {
        AdMediation::makeOther = {};
        LocalAds::showCard = {};
        LocalAds::turns.clear();
        LocalAds::hasOfferwall = false;
    }

    struct Service : LocalAds {
        using LocalAds::LocalAds;
        void SetConsent(bool hasConsent) override { consents.push_back(hasConsent); }
        std::vector<bool> consents;
    };

    // Events tracked before the device is registered are not noted, because the handlers are added
    // only after that.
    Advertising& Ads() {
        StartGame();
        EXPECT_TRUE(FramesUntil(IsRegistered));
        Advertising& ads = QuorvaneSDK::Ads();
        ads.OnRewardedVideoAdRewarded.Add([this](const AdsPlacement&) { ++rewards; });
        QuorvaneSDK::Analytics().OnEventTracked.Add([this](const std::string& name, const QVRecord& event,
                                                           const EconomyChange& change, const auto&) {
            if (!name.starts_with("ad_")) return;
            // The event ad_wasrewarded for Life with an economy change becomes "wasrewarded Life+;
            // ".
            events += Text(name.substr(3), " ", TextOf(event.Get("ad_placement")), change.IsEmpty() ? "" : "+", "; ");
        });
        return ads;
    }
    // Everything that follows, with its placement and a plus where something was gained.
    std::string Events() {
        // Answers need some frames to come through. The exchange leaves an empty string, so that
        // each call returns only what is new.
        for (int i = 0; i < 5; ++i) RunFrame();
        return std::exchange(events, "");
    }

    Service* service = nullptr;
    std::string events;
    int rewards = 0;
    const Log::Capture quiet;
};

TEST_F(AdsTest, AVideoIsTrackedStepByStepAndPaysOnceWhoeverThePlayerBecomes) {
    Advertising& ads = Ads();
    // If each change of player added another handler for the reward, one video would count more
    // than once.
    for (int i = 0; i < 3; ++i) QuorvaneSDK::Instance().SetPlayerID(Text("player ", i));
    EXPECT_TRUE(ads.ShowRewardedVideoAd("Life", {{"item", "lives", 1}}));
    EXPECT_EQ(Events(), "willshow Life; didshow Life; wasrewarded Life+; wascompleted Life+; wasclosed Life; ");
    EXPECT_EQ(rewards, 1);

    // Each show uses up one turn: the first fails, the second says nothing after willshow.
    LocalAds::turns = {LocalAds::Turn::Fails, LocalAds::Turn::Silent};
    ads.ShowRewardedVideoAd("Life");
    EXPECT_EQ(Events(), "willshow Life; failedshow ; ");
    ads.ShowRewardedVideoAd("");
    EXPECT_EQ(Events(), "willshow ; ");
    // With false the video closes early, so neither a reward nor a completion is tracked.
    LocalAds::showCard = [](AdType, const LocalAds::Answer& answer) { answer(false); };
    ads.ShowRewardedVideoAd("Life");
    EXPECT_EQ(Events(), "willshow Life; didshow Life; wasclosed Life; ");
    EXPECT_EQ(rewards, 1);
}

TEST_F(AdsTest, AnInterstitialHasToBeLoaded) {
    Advertising& ads = Ads();
    EXPECT_FALSE(ads.ShowInterstitialAd("Interstitial"));
    EXPECT_FALSE(ads.ShowOfferwall());
    EXPECT_EQ(Events(), "");
    ads.LoadInterstitialAd();
    EXPECT_EQ(Events(), "willload ; didload ; ");
    EXPECT_TRUE(ads.ShowInterstitialAd("Interstitial"));
    EXPECT_FALSE(ads.InterstitialAdReady());
    EXPECT_EQ(Events(),
              "willshow Interstitial; didshow Interstitial; wasclosed Interstitial; wascompleted Interstitial; ");
}

TEST_F(AdsTest, TheGameHearsWhatNobodyTracks) {
    // Set before the start. The handlers below are also added before registration, or the first
    // two notices could be missed.
    LocalAds::hasOfferwall = true;
    StartGame();
    Advertising& ads = QuorvaneSDK::Ads();
    std::string heard;
    const auto hear = [&heard](auto& event, const char* name) {
        event.Add([&heard, name](const auto&... values) {
            heard += name;
            if constexpr (sizeof...(values) > 0) ((heard += Text(' ', values)), ...);
            heard += "; ";
        });
    };
    hear(ads.OnRewardedVideoAdAvailabilityChanged, "videos");
    hear(ads.OnOfferwallAvailable, "offerwall");
    hear(ads.OnRewardedVideoAdStarted, "started");
    hear(ads.OnRewardedVideoAdEnded, "ended");
    hear(ads.OnInterstitialAdShowSucceeded, "shown");
    ads.OnOfferwallAdCredited.Add([&heard](const QVRecord& credits) { heard += credits.ToJson() + "; "; });
    const auto next = [&] {
        // Called for its frames; nothing is collected in events here, because this test doesn't
        // use Ads().
        Events();
        return std::exchange(heard, "");
    };
    EXPECT_TRUE(FramesUntil(IsRegistered));
    EXPECT_EQ(next(), "videos true; offerwall true; ");
    ads.ShowRewardedVideoAd("Life");
    EXPECT_EQ(next(), "started; ended; ");
    LocalAds::showCard = [](AdType, const LocalAds::Answer& answer) { answer(false); };
    ads.ShowRewardedVideoAd("Life");
    EXPECT_EQ(next(), "started; ");
    ads.LoadInterstitialAd();
    next();
    ads.ShowInterstitialAd("Interstitial");
    EXPECT_EQ(next(), "shown; ");
    LocalAds::showCard = {};
    EXPECT_TRUE(ads.ShowOfferwall());
    EXPECT_EQ(next(), R"({"credits":1}; )");
    ads.GetOfferwallCredits();
    EXPECT_EQ(next(), "") << "each is told once";
}

TEST_F(AdsTest, ARefusalIsKeptAndPassedOn) {
    Ads().ShowRewardedVideoAd("Life");
    EXPECT_EQ(service->consents, std::vector{true}) << "nobody asks, and nobody has refused";
    // The refusal has to outlast the game: the next start makes a new service, which hears only
    // false.
    ConsentHelper::AdTargeting().SetValue(false);
    EndGame();

    Ads().ShowRewardedVideoAd("Life");
    EXPECT_EQ(service->consents, std::vector{false});
    EXPECT_FALSE(ConsentHelper::AdTargeting().Value());
    EXPECT_EQ(QuorvaneSDK::States().Value("user", "user_ads_consent"), QVValue(false));
}

TEST_F(AdsTest, WhereThePlayerIsAskedOneShowWaitsForTheAnswer) {
    // Written before the game starts, so that the setting is there when the groups are fetched.
    Files::Write(folder + "/net/groups/consent.json", R"({"GDPR Popout Enabled": true})");
    Advertising& ads = Ads();
    ASSERT_TRUE(FramesUntil([&] { return ads.MustAskForConsent(); }));
    // Only the last show is kept while the answer is awaited, so Life is dropped and Boost
    // follows, even after a refusal. Boost has no plus because no gain was passed with it.
    for (const char* placement : {"Life", "Boost"}) EXPECT_TRUE(ads.ShowRewardedVideoAd(placement));
    EXPECT_FALSE(Told("ask_adsconsent").empty());
    EXPECT_EQ(Events(), "");
    ConsentHelper::AdTargeting().SetValue(false);
    EXPECT_EQ(Events(), "willshow Boost; didshow Boost; wasrewarded Boost; wascompleted Boost; wasclosed Boost; ");
    EXPECT_EQ(service->consents, std::vector{false});
}

}  // namespace
}  // namespace Quorvane
