// Plays the videos that the game orders (play/videos/RewardedVideo.h), and one between levels now and then. Whatever
// becomes of a video, whoever waits for it hears of its end.
#pragma once

#include <map>

#include "core/SingleInstance.h"
#include "ports/RewardedVideoPort.h"
#include "publisher_sdk/base/AdEvent.h"

class AdsManager : public SingleInstance<AdsManager>, public RewardedVideoPort {
  public:
    static constexpr double longestStart = 10;   // seconds until a video shows
    static constexpr double longestVideo = 180;  // with the way there and back

    bool RewardedAdReady() const override;
    std::string GetLocationInGame() const override;
    void AskForConsent(std::function<void(bool)> then) override;
    void ShowRewardedVideoAd(std::string_view placement, std::string_view location, const EconomyChange& change,
                             std::function<void(bool)> callback) override;

    // After every few won levels, from the second session on, for those who have never bought anything.
    static bool AreInterstitialAdsEnabled();

    void OnBegin() override;
    void OnStart() override;
    void OnDestroy() override;

  private:
    // How long somebody still waits for a video. Time away from the game doesn't count: it may be the video itself.
    struct Patience {
        double seconds = 0;
        bool IsAtEnd();  // asked once a frame
    };

    void ListenToVideos();
    void ListenToInterstitials();
    Routine AwaitConsent(std::function<void(bool)> then);
    Routine AwaitVideo();
    void PayFor(const Quorvane::AdsPlacement& placement);

    void OnGameWon() { hasWonLevel = true; }
    void OnViewingMap();
    bool IsTimeForInterstitial() const;
    void QueueInterstitial();
    bool ShowInterstitial();
    Routine AwaitInterstitial();

    std::map<std::string, std::function<void(bool)>, std::less<>> orders;  // by placement, until they are paid
    std::string placement;                                                 // of the last one
    std::string_view unpaidBecause;                                        // a text
    RoutineId video;
    Patience videoPatience;
    Patience interstitialPatience;
    double restsUntil = 0;  // after a video that could not be shown
    bool hasWonLevel = false;
    bool hasSeenMap = false;
};
