// The company that finds advertisements and shows them over the game.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "publisher_sdk/base/AdEvent.h"
#include "publisher_sdk/base/QVRecord.h"

class Component;

namespace Quorvane {

// One of the events from DidLoad to WasClosed, or of those that nobody tracks: ad_view when a video begins or an
// interstitial is on the screen, ad_completed when a video has run to its end.
struct AdNotice {
    AdType type = AdType::RewardedVideo;
    AdEvent event = AdEvent::DidLoad;
    AdsPlacement placement = {};  // of a video that was clicked or pays
    AdsError error = {};          // of one that failed
};

class AdMediation {
  public:
    // That of the desk, unless another has been put in its place. Works as routines of the owner.
    static std::unique_ptr<AdMediation> Make(Component& owner);
    static inline std::function<std::unique_ptr<AdMediation>(Component& owner)> makeOther;

    virtual ~AdMediation() = default;

    // Whom it tells. Never within a call.
    std::function<void(const AdNotice&)> onNotice = [](const AdNotice&) {};
    std::function<void(AdType, bool isReady)> onAvailability = [](AdType, bool) {};
    std::function<void(const QVRecord&)> onCredits = [](const QVRecord&) {};  // earned on the offerwall

    virtual void SetUserId(const std::string& id) = 0;
    virtual void SetConsent(bool hasConsent) = 0;  // to advertising that knows the player
    virtual void Start(const std::string& appKey) = 0;
    virtual void SetPaused(bool isPaused) = 0;  // with the game

    virtual bool IsReady(AdType type) const = 0;
    virtual void LoadInterstitial() = 0;                               // the others load by themselves
    virtual void Show(AdType type, const std::string& placement) = 0;  // empty: the placement that every app has
    virtual void GetOfferwallCredits() = 0;                            // those that the game hasn't heard of
    virtual void ValidateIntegration() = 0;                            // writes to the log what is missing
};

}  // namespace Quorvane
