// Tells the service that knows where players came from what they do later, and puts its answer into the state
// "attribution". Nothing leaves the device before the player has agreed, or after a refusal.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "publisher_sdk/base/Once.h"
#include "publisher_sdk/base/QuorvaneSDKConfig.h"
#include "publisher_sdk/events/AttributionCalls.h"
#include "publisher_sdk/vendors/AttributionService.h"

namespace Quorvane {

class AttributionTracker : public AttributionCalls {
  public:
    AttributionTracker(Component& ownOwner, IAnalytics& analytics);
    void Initialize();

    void TrackAppLaunch(bool isFirstLaunch) override;
    void TrackTutorialComplete() override;
    void TrackIAP(IAPEvent kind, const PurchaseMade& purchase) override;
    void TrackAdEvent(AdEvent event, AdType type, std::string_view location) override;
    void TrackCustomerServiceAction(std::string_view action) override;
    void TrackLevelProgressEvent(const std::string& levelName) override;
    void TrackCustomEvent(std::string_view eventName, const QVRecord& properties) override;

    // An event of the game's own, made once the service runs.
    void Track(std::function<AttributionEvent()> make);

    // Who and what sends an event: builds, ids, times. Only what is known.
    static QVRecord CommonParameters();

  private:
    using Token = std::string QuorvaneSDKConfig::Attribution::*;

    void TrackAttributionEvent(Token token, const QVRecord& attributes, const QVRecord& custom = {});
    static AttributionEvent MakeEvent(Token token, const QVRecord& attributes, const QVRecord& custom);
    void AttributionChangedCallback(const Attribution& attribution);

    Component& owner;
    IAnalytics& events;
    std::unique_ptr<AttributionService> service;
    Once<> initialized;
};

}  // namespace Quorvane
