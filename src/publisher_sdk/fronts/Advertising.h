// Videos that pay, and those between levels. Each step of one is tracked, and nothing is shown before the player has
// said whether advertisers may know who watches.
//
//     Advertising& ads = QuorvaneSDK::Ads();
//     ads.OnRewardedVideoAdRewarded.Add([](const AdsPlacement& placement) { Pay(placement.PlacementName); });
//     if (ads.RewardedAdReady()) ads.ShowRewardedVideoAd("Life", {{"item", "lives", 1}});
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/object/ClassInfo.h"
#include "publisher_sdk/base/EconomyChange.h"
#include "publisher_sdk/base/Subscribers.h"
#include "publisher_sdk/vendors/AdMediation.h"

namespace Quorvane {

class Advertising : public Component {
  public:
    bool RewardedAdReady() const { return mediation->IsReady(AdType::RewardedVideo); }
    bool InterstitialAdReady() const { return mediation->IsReady(AdType::Interstitial); }
    bool IsOfferwallAvailable() const { return mediation->IsReady(AdType::Offerwall); }

    // False, and nothing happens, where none is ready.
    bool ShowRewardedVideoAd(const std::string& placementName, const EconomyChange& economyChange = {});
    bool ShowInterstitialAd(const std::string& placementName, const EconomyChange& economyChange = {});
    bool ShowOfferwall(const std::string& placementName = {});
    void LoadInterstitialAd();
    void GetOfferwallCredits() { mediation->GetOfferwallCredits(); }  // OnOfferwallAdCredited brings them
    void ValidateIntegration() { mediation->ValidateIntegration(); }  // the log tells

    Subscribers<bool> OnRewardedVideoAdAvailabilityChanged;
    Subscribers<> OnRewardedVideoAdOpened;
    Subscribers<> OnRewardedVideoAdStarted;
    Subscribers<> OnRewardedVideoAdEnded;  // watched to its last picture
    Subscribers<> OnRewardedVideoAdClosed;
    Subscribers<AdsPlacement> OnRewardedVideoAdRewarded;  // before or after it closes
    Subscribers<AdsError> OnRewardedVideoAdShowFailed;
    Subscribers<> OnInterstitialAdReady;
    Subscribers<> OnInterstitialAdOpened;
    Subscribers<> OnInterstitialAdShowSucceeded;
    Subscribers<> OnInterstitialAdClicked;
    Subscribers<> OnInterstitialAdClosed;
    Subscribers<AdsError> OnInterstitialAdLoadFailed;
    Subscribers<AdsError> OnInterstitialAdShowFailed;
    Subscribers<bool> OnOfferwallAvailable;
    Subscribers<> OnOfferwallOpened;
    Subscribers<> OnOfferwallClosed;
    Subscribers<AdsError> OnOfferwallShowFailed;
    Subscribers<QVRecord> OnOfferwallAdCredited;
    Subscribers<AdsError> OnGetOfferwallCreditsFailed;  // the services that there are keep silent then

    // The makers' campaigns ask the player for consent, as their settings say. A show that comes first waits for it.
    bool IsGdprPopoutEnabled() const;
    bool MustAskForConsent() const;
    void AskForConsent();
    void SetConsent(bool hasConsent);

    // Starts the service once; later calls tell it of another player.
    void InitAds(const std::string& userId);

    void OnCreate() override;
    void OnApplicationPause(bool isPaused) override { mediation->SetPaused(isPaused); }

  private:
    void ShowAdWithMethod(std::function<void()> adMethod);
    void Show(AdType type, const std::string& placementName, const EconomyChange& economyChange);
    void OnNotice(const AdNotice& notice);
    void Track(const AdNotice& notice);
    void Raise(const AdNotice& notice);

    std::unique_ptr<AdMediation> mediation;
    bool isStarted = false;
    std::function<void()> waitingShow;  // for the player's consent
    // Of the advertisement that is shown.
    std::string adPlacementFlag;
    EconomyChange economyFlag;
};

}  // namespace Quorvane
