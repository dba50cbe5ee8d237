/*
 * Puts ads behind one component: a request to show passes the check for readiness and the question
 * of consent, then goes to the mediation. What becomes of the ad comes back as notices, which
 * OnNotice tracks as events and raises to the subscribers. OnCreate has to run first, since it
 * makes the mediation that the other methods use, and InitAds then starts it. Show leaves the
 * placement and the economy change in two fields, because a later notice may not name them.
 */
#include "publisher_sdk/fronts/Advertising.h"

#include <nlohmann/json.hpp>
#include <utility>

#include "engine/base/Log.h"
#include "engine/object/Object.h"
#include "publisher_sdk/base/ConsentHelper.h"
#include "publisher_sdk/base/QuorvaneSDKConfig.h"
#include "publisher_sdk/device/QVDeviceInfo.h"
#include "publisher_sdk/events/QVEventService.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "publisher_sdk/states/QVStateStore.h"

namespace Quorvane {

void Advertising::OnCreate() {
    mediation = AdMediation::Make(*this);
    mediation->onNotice = [this](const AdNotice& notice) { OnNotice(notice); };
    // Interstitials are left out here: their subscribers hear of readiness through the DidLoad
    // notice, as OnInterstitialAdReady.
    mediation->onAvailability = [this](AdType type, bool isReady) {
        if (type == AdType::RewardedVideo) OnRewardedVideoAdAvailabilityChanged.Raise(isReady);
        if (type == AdType::Offerwall) OnOfferwallAvailable.Raise(isReady);
    };
    mediation->onCredits = [this](const QVRecord& credits) { OnOfferwallAdCredited.Raise(credits); };
}

void Advertising::InitAds(const std::string& userId) {
    mediation->SetUserId(userId);
    const QuorvaneSDKConfig* config = QuorvaneSDKConfig::Find();
    // The exchange is reached only where a config exists, so a call without one leaves a later
    // call free to start the service. The user id above is passed on each time.
    if (!config || std::exchange(isStarted, true)) return;
    Consent& consent = ConsentHelper::AdTargeting();
    // An answer from before goes to the mediation ahead of Start.
    if (consent.IsSet()) SetConsent(consent.Value());
    consent.OnChanged.Add(WhileAlive(*this, [this](bool hasConsent) {
        SetConsent(hasConsent);
        // Either answer, yes or no, releases the waiting show, after the mediation has been told.
        // The exchange empties the field first, so a show runs once and may leave another one
        // waiting.
        if (const auto show = std::exchange(waitingShow, {})) show();
    }));
    mediation->Start(config->adsAppKey);
    mediation->ValidateIntegration();
}

// ---- consent

bool Advertising::IsGdprPopoutEnabled() const {
    // Compares with true itself: a missing setting becomes null and counts as off, and so would
    // the text "true".
    return Host().Get<Campaigns>()->Resources().value("GDPR Popout Enabled", Json()) == true;
}

bool Advertising::MustAskForConsent() const { return IsGdprPopoutEnabled() && !ConsentHelper::AdTargeting().IsSet(); }

void Advertising::AskForConsent() {
    Host().Get<Campaigns>()->Service().Track(
        "ask_adsconsent", {{"Country", QVDeviceInfo::Country}, {"Language", QVDeviceInfo::Language}});
}

// Tells the mediation and the player's state, but doesn't store the answer in ConsentHelper, which
// is what MustAskForConsent looks at.
void Advertising::SetConsent(bool hasConsent) {
    mediation->SetConsent(hasConsent);
    (*QVStateStore::Find())["user"].Set("user_ads_consent", hasConsent);
}

// One show waits at most: the last that was asked for.
void Advertising::ShowAdWithMethod(std::function<void()> adMethod) {
    if (MustAskForConsent()) {
        waitingShow = std::move(adMethod);
        return AskForConsent();
    }
    Consent& consent = ConsentHelper::AdTargeting();
    if (!consent.IsSet()) consent.SetValue(true);
    adMethod();
}

// ---- showing

bool Advertising::ShowRewardedVideoAd(const std::string& placementName, const EconomyChange& economyChange) {
    // True means that the show was accepted; it may still be waiting for consent. The lambda
    // copies the name and the change, because it can run long after the caller's arguments are
    // gone.
    if (!RewardedAdReady()) return false;
    ShowAdWithMethod([=, this] { Show(AdType::RewardedVideo, placementName, economyChange); });
    return true;
}

bool Advertising::ShowInterstitialAd(const std::string& placementName, const EconomyChange& economyChange) {
    if (!InterstitialAdReady()) return false;
    ShowAdWithMethod([=, this] { Show(AdType::Interstitial, placementName, economyChange); });
    return true;
}

bool Advertising::ShowOfferwall(const std::string& placementName) {
    if (!IsOfferwallAvailable()) return false;
    ShowAdWithMethod([=, this] {
        // The offerwall is tracked without a placement or an economy change; the mediation alone
        // gets the name.
        Host().Get<QVEventService>()->TrackAd(AdEvent::WillShow, AdType::Offerwall, {}, {}, {});
        mediation->Show(AdType::Offerwall, placementName);
    });
    return true;
}

void Advertising::Show(AdType type, const std::string& placementName, const EconomyChange& economyChange) {
    // Both are set before the mediation shows anything, since Track reads them when notices
    // arrive. WillShow goes out without the economy change, as nothing has been earned yet.
    adPlacementFlag = placementName;
    economyFlag = economyChange;
    Host().Get<QVEventService>()->TrackAd(AdEvent::WillShow, type, placementName, {}, {});
    mediation->Show(type, placementName);
}

void Advertising::LoadInterstitialAd() {
    Log::Info("QVSDK LoadInterstitialAD");
    Host().Get<QVEventService>()->TrackAd(AdEvent::WillLoad, AdType::Interstitial, {}, {}, {});
    mediation->LoadInterstitial();
}

// ---- what becomes of it

void Advertising::OnNotice(const AdNotice& notice) {
    Track(notice);
    Raise(notice);
    // Completion is worked out here: a rewarded video is complete with its reward, an interstitial
    // when it closes, an offerwall never. A closed interstitial is thus tracked twice, as
    // WasClosed and as WasCompleted, but raised once.
    const bool isComplete = (notice.type == AdType::RewardedVideo && notice.event == AdEvent::WasRewarded) ||
                            (notice.type == AdType::Interstitial && notice.event == AdEvent::WasClosed);
    if (!isComplete) return;
    AdNotice completed = notice;
    completed.event = AdEvent::WasCompleted;
    Track(completed);
}

// A video that was clicked or pays names its placement itself.
void Advertising::Track(const AdNotice& notice) {
    QVEventService& events = *Host().Get<QVEventService>();
    const auto [type, event, placement, error] = notice;
    // Failures carry their error and no placement. They are sorted out first, so that a name in
    // the notice can't lead them into the cases below.
    if (event == AdEvent::FailedLoad || event == AdEvent::FailedShow) {
        return events.TrackAd(event, type, {}, {}, error);
    }
    if (event == AdEvent::DidLoad) return events.TrackAd(event, type, {}, {}, {});
    if (!placement.PlacementName.empty()) {
        return events.TrackAd(event, type, placement.PlacementName, economyFlag, {});
    }
    // What is left takes the name that Show kept. An interstitial whose notices name no placement
    // has its DidShow and WasClosed tracked without the economy change, and its WasCompleted with
    // it.
    events.TrackAd(event, type, adPlacementFlag, event == AdEvent::WasCompleted ? economyFlag : EconomyChange(), {});
}

void Advertising::Raise(const AdNotice& notice) {
    const auto raise = [&notice](AdType type, AdEvent event, auto& subscribers) {
        if (notice.type != type || notice.event != event) return;
        // The subscribers' own type picks the argument while compiling: the error if they take
        // one, else the placement, else nothing. OnRewardedVideoAdRewarded takes an AdsPlacement
        // and so ends in the second branch.
        if constexpr (requires { subscribers.Raise(notice.error); }) {
            subscribers.Raise(notice.error);
        } else if constexpr (requires { subscribers.Raise(notice.placement); }) {
            subscribers.Raise(notice.placement);
        } else {
            subscribers.Raise();
        }
    };
    using enum AdType;
    using enum AdEvent;
    // Each pair of type and event stands here once, so a notice reaches one list at most. A pair
    // that is missing, such as a clicked rewarded video, is tracked but raised to nobody.
    raise(RewardedVideo, DidShow, OnRewardedVideoAdOpened);
    raise(RewardedVideo, ad_view, OnRewardedVideoAdStarted);
    raise(RewardedVideo, ad_completed, OnRewardedVideoAdEnded);
    raise(RewardedVideo, WasClosed, OnRewardedVideoAdClosed);
    raise(RewardedVideo, WasRewarded, OnRewardedVideoAdRewarded);
    raise(RewardedVideo, FailedShow, OnRewardedVideoAdShowFailed);
    raise(Interstitial, DidLoad, OnInterstitialAdReady);
    raise(Interstitial, DidShow, OnInterstitialAdOpened);
    raise(Interstitial, ad_view, OnInterstitialAdShowSucceeded);
    raise(Interstitial, WasClicked, OnInterstitialAdClicked);
    raise(Interstitial, WasClosed, OnInterstitialAdClosed);
    raise(Interstitial, FailedLoad, OnInterstitialAdLoadFailed);
    raise(Interstitial, FailedShow, OnInterstitialAdShowFailed);
    raise(Offerwall, DidShow, OnOfferwallOpened);
    raise(Offerwall, WasClosed, OnOfferwallClosed);
    raise(Offerwall, FailedShow, OnOfferwallShowFailed);
}

}  // namespace Quorvane
