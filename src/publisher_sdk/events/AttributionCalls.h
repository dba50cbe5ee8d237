// What the service that tells where players came from hears directly, not as an event. Without one nothing happens.
#pragma once

#include <string>
#include <string_view>

#include "publisher_sdk/events/IAnalytics.h"

namespace Quorvane {

struct AttributionCalls {
    virtual ~AttributionCalls() = default;
    virtual void TrackAppLaunch(bool /*isFirstLaunch*/) {}
    virtual void TrackTutorialComplete() {}
    virtual void TrackIAP(IAPEvent /*kind*/, const PurchaseMade& /*purchase*/) {}
    virtual void TrackAdEvent(AdEvent /*event*/, AdType /*type*/, std::string_view /*location*/) {}
    virtual void TrackCustomerServiceAction(std::string_view /*action*/) {}
    virtual void TrackLevelProgressEvent(const std::string& /*levelName*/) {}
    virtual void TrackCustomEvent(std::string_view /*eventName*/, const QVRecord& /*properties*/) {}
};

}  // namespace Quorvane
