/*
 * Gets rewarded videos and adverts between levels from the publisher SDK and brings the waiting
 * for each to an end. For each of the two kinds a countdown holds the seconds still allowed; SDK
 * events set it anew and a routine runs it down frame by frame, so the wait ends even if an event
 * stays out. A rewarded order is kept by placement until PayFor answers it with true, while
 * AwaitVideo answers false when time runs out. Adverts between levels begin with a win, are
 * decided at the next map view and queue behind the other windows; the question for consent takes
 * their place while it is still open.
 */
#include "services/ads/AdsManager.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/time/Clock.h"
#include "play/endless/EndlessModeManager.h"
#include "play/features/WindowsManager.h"
#include "play/launch/GamePause.h"
#include "player/stats/PlaySessions.h"
#include "player/stats/StatsManager.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/StorePort.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/fronts/Advertising.h"
#include "publisher_sdk/fronts/Campaigns.h"
#include "publisher_sdk/vendors/LocalAds.h"
#include "services/ads/VideoCard.h"
#include "services/analytics/Records.h"
#include "ui/dialogs/WaitingCover.h"

REGISTER(AdsManager);

using Quorvane::AdsError;
using Quorvane::AdsPlacement;
using Quorvane::Advertising;
using Quorvane::QuorvaneSDK;
using Quorvane::WhileAlive;

namespace {

constexpr double longestQuestion = 5;  // seconds until it shows
constexpr double secondsToPay = 1;     // some tell only after the video has closed that it pays
constexpr double secondsOfRest = 20;   // until another video is offered

// The step may run long after it was queued, so it looks for the manager again and checks again
// whether there is anything left to ask. If not, it reports false.
void QueueQuestionForConsent() {
    const auto ask = [] {
        AdsManager* ads = AdsManager::Find();
        if (!ads || !QuorvaneSDK::Ads().MustAskForConsent()) return false;
        ads->AskForConsent([](bool) {});
        return true;
    };
    WindowsManager* windows = WindowsManager::Find();
    if (windows) windows->AddStepAfterLevel(ask, Urgency::Question, "consent for advertisers");
}

}  // namespace

void AdsManager::OnBegin() {
    Port<RewardedVideoPort>::Register(this);
    Quorvane::LocalAds::showCard = VideoCard::Show;
    using enum NotificationType;
    NotificationCenter::AddListener({this, &AdsManager::OnViewingMap}, ViewingMap);
    NotificationCenter::AddListener({this, &AdsManager::OnGameWon}, GameWon);
}

void AdsManager::OnStart() {
    // Listeners come before the first load, so that its result is heard.
    ListenToVideos();
    ListenToInterstitials();
    QuorvaneSDK::Ads().LoadInterstitialAd();
}

void AdsManager::OnDestroy() {
    // Another instance that goes away must not take the port and the card from the one in use.
    if (!IsTheInstance()) return;
    Port<RewardedVideoPort>::Register(nullptr);
    Quorvane::LocalAds::showCard = {};
}

bool AdsManager::Patience::IsAtEnd() {
    // Each call takes off one frame's time, so a second caller in the same frame would halve the
    // wait. Unscaled time keeps it running while the game is paused.
    seconds -= Clock::UnscaledDelta();
    return seconds <= 0;
}

// ---- videos that pay

bool AdsManager::RewardedAdReady() const {
    // After a video that failed at second 100, none is offered before second 120. As restsUntil
    // begins at 0, the first one needs no rest.
    return Clock::RealNow() >= restsUntil && QuorvaneSDK::Ads().RewardedAdReady();
}

std::string AdsManager::GetLocationInGame() const {
    return EndlessModeManager::IsPlayingEndlessMode() ? "endless" : "quest";
}

void AdsManager::AskForConsent(std::function<void(bool)> then) {
    // With nothing to ask, the callback runs within this call; otherwise it comes later, from the
    // routine.
    if (!QuorvaneSDK::Ads().MustAskForConsent()) return then(true);
    Start(AwaitConsent(std::move(then)));
}

// Nothing covers the question once it is there.
Routine AdsManager::AwaitConsent(std::function<void(bool)> then) {
    Advertising& ads = QuorvaneSDK::Ads();
    const Quorvane::Campaigns& campaigns = QuorvaneSDK::Crm();
    {
        const WaitingCover cover(longestQuestion);
        ads.AskForConsent();
        // Three things end this wait: the matter is settled, the question is on display, or the
        // cover has run out after longestQuestion. The block then ends and takes the cover away.
        co_await Until([&] { return !ads.MustAskForConsent() || campaigns.IsDisplayingIAM || cover.HasEnded(); });
    }
    // If no question ever came up, this condition already holds and the answer is false. True
    // means that nothing is left to ask, not that the player has agreed.
    co_await Until([&] { return !ads.MustAskForConsent() || !campaigns.IsDisplayingIAM; });
    then(!ads.MustAskForConsent());
}

void AdsManager::ShowRewardedVideoAd(std::string_view newPlacement, std::string_view, const EconomyChange& change,
                                     std::function<void(bool)> callback) {
    Advertising& ads = QuorvaneSDK::Ads();
    placement = newPlacement;
    orders[placement] = std::move(callback);
    // Holds until the closing event changes it. A video that is refused, fails or never opens is
    // therefore told as one that could not be shown.
    unpaidBecause = "adFailed";
    // A refusal sets 0 seconds instead of answering here, so the caller hears false from
    // AwaitVideo, through the same path as every other unpaid end.
    videoPatience.seconds = ads.ShowRewardedVideoAd(placement, ToChange(change)) ? longestStart : 0;
    // Only one routine may run down videoPatience; two would use it up at double speed.
    Stop(video);
    video = Start(AwaitVideo());
}

void AdsManager::ListenToVideos() {
    Advertising& ads = QuorvaneSDK::Ads();
    ads.OnRewardedVideoAdOpened.Add(WhileAlive(*this, [this] { videoPatience.seconds = longestVideo; }));
    ads.OnRewardedVideoAdRewarded.Add(WhileAlive(*this, [this](const AdsPlacement& paid) { PayFor(paid); }));
    // Closing shortens the wait to one second instead of ending it, because the payment may
    // follow. If it comes in time, PayFor stops the routine; if it came before, no routine is left
    // to read these values.
    ads.OnRewardedVideoAdClosed.Add(WhileAlive(*this, [this] {
        videoPatience.seconds = secondsToPay;
        unpaidBecause = "unfinishedAd";
    }));
    ads.OnRewardedVideoAdShowFailed.Add(WhileAlive(*this, [this](const AdsError&) { videoPatience.seconds = 0; }));
}

// The order stays: a video that pays late still pays.
Routine AdsManager::AwaitVideo() {
    // At least one frame passes before the first check, even with 0 seconds.
    do co_await NextFrame();
    while (!videoPatience.IsAtEnd());
    // Only a failure brings the rest. Whoever closes a video early may start another at once.
    if (unpaidBecause == "adFailed") restsUntil = Clock::RealNow() + secondsOfRest;
    // A copy, so that the callback stays whole while it runs, even if its entry in the map is
    // replaced meanwhile.
    const auto order = orders[placement];
    order(false);
    NotificationCenter::Post(NotificationType::ClosedAd);
    NotificationCenter::Post(
        NotificationType::UI_ShowModalDialog,
        ModalDialogInfo{.titleKey = Text(unpaidBecause, ".title"), .textKey = Text(unpaidBecause, ".text")});
}

void AdsManager::PayFor(const AdsPlacement& paid) {
    // A late payment for an earlier placement must not end the wait for the present one.
    if (paid.PlacementName == placement) Stop(video);
    // Taking the order out before calling it makes a repeated payment event find an empty one, so
    // one order pays once.
    const auto order = std::exchange(orders[paid.PlacementName], {});
    if (order) order(true);
    Analytics::Get().SendAttributionEvent("rewardVideo", {{"location", paid.PlacementName}});
}

// ---- videos between levels

bool AdsManager::AreInterstitialAdsEnabled() {
    const StatsManager* stats = StatsManager::Find();
    return !StatsManager::HasPaid() && stats &&
           stats->NumOfLevelsCompleted() >= RemoteValues::Get<int>("Ads", "playAdEveryXWinsMinLevel") &&
           RemoteValues::Get<int>("Ads", "playAdEveryXWins") > 0;
}

// Before the first map of a start wins are counted that an earlier run left behind.
void AdsManager::OnViewingMap() {
    // The exchange returns the old value, so the first map view only sets the flag.
    if (std::exchange(hasSeenMap, true) && IsTimeForInterstitial()) QueueInterstitial();
    if (!QuorvaneSDK::Ads().InterstitialAdReady()) QuorvaneSDK::Ads().LoadInterstitialAd();
    // Cleared whether or not an advert was queued, and only after the check above has read it: one
    // win gives one chance.
    hasWonLevel = false;
}

bool AdsManager::IsTimeForInterstitial() const {
    if (Port<StorePort>::Get().HasActiveSubscription() || !hasWonLevel || PlaySessions::IsFirstSession()) return false;
    if (!AreInterstitialAdsEnabled()) return false;
    // The check above has proved that the manager is there. If playAdEveryXWins is 3, then 9 wins
    // in total pass and 10 do not.
    const StatsManager& stats = *StatsManager::Find();
    return stats.NumOfLevelsCompleted() > 3 &&
           stats.TotalWins() % RemoteValues::Get<int>("Ads", "playAdEveryXWins") == 0;
}

// When the player has seen all that the level has brought him.
void AdsManager::QueueInterstitial() {
    // The question replaces this advert rather than preceding it; the next chance needs another
    // win that fits.
    if (QuorvaneSDK::Ads().MustAskForConsent()) return QueueQuestionForConsent();
    WindowsManager* windows = WindowsManager::Find();
    const auto show = IfThere(&AdsManager::ShowInterstitial);
    // Without a windows manager the advert shows at once. The cast to void gives both branches the
    // same type, as the conditional operator needs.
    windows ? windows->AddStepAfterLevel(show, Urgency::Advert, "advert") : void(show());
}

bool AdsManager::ShowInterstitial() {
    // Set before the advert is asked for: an event that arrives within that call would otherwise
    // have its seconds overwritten.
    interstitialPatience.seconds = longestStart;
    // Checked again, because the player may have bought something while the step was waiting in
    // the queue.
    const bool isShown = AreInterstitialAdsEnabled() && QuorvaneSDK::Ads().ShowInterstitialAd("Interstitial");
    if (isShown) Start(AwaitInterstitial());
    return isShown;
}

// The way on to the next level waits with the game.
Routine AdsManager::AwaitInterstitial() {
    // The pause lasts as long as this routine: until the advert closes or fails, or after 10
    // seconds if it never opens and 180 once it has.
    const GamePause::Scope pause("video between levels");
    do co_await NextFrame();
    while (!interstitialPatience.IsAtEnd());
}

void AdsManager::ListenToInterstitials() {
    Advertising& ads = QuorvaneSDK::Ads();
    const auto say = [](std::string_view event) { Log::Info("ADSMANAGER: ", event); };
    const auto go = [this](double seconds) { interstitialPatience.seconds = seconds; };
    // These first three only write to the log and touch no field, so they are not bound to the
    // life of the manager as the later ones are.
    ads.OnInterstitialAdReady.Add([say] { say("OnInterstitialReadyEvent"); });
    ads.OnInterstitialAdClicked.Add([say] { say("OnInterstitialClickEvent"); });
    ads.OnInterstitialAdLoadFailed.Add(
        [say](const AdsError& error) { say("OnInterstitialLoadFailedEvent " + error.ToString()); });
    ads.OnInterstitialAdOpened.Add(WhileAlive(*this, [say, go] {
        say("OnInterstitialOpenEvent");
        go(longestVideo);
    }));
    ads.OnInterstitialAdClosed.Add(WhileAlive(*this, [say, go] {
        say("OnInterstitialCloseEvent");
        go(0);
    }));
    ads.OnInterstitialAdShowFailed.Add(WhileAlive(*this, [say, go](const AdsError& error) {
        say("OnInterstitialShowFailedEvent " + error.ToString());
        go(0);
    }));
}
