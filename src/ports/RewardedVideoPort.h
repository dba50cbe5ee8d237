// Videos that pay the player. Without the feature none is ever ready.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "ports/AnalyticsPort.h"

struct RewardedVideoPort {
    virtual ~RewardedVideoPort() = default;
    virtual bool RewardedAdReady() const { return false; }
    virtual std::string GetLocationInGame() const { return {}; }
    // Before a video the player may have to say whether advertisers may know of it. Told whether it can go on.
    virtual void AskForConsent(std::function<void(bool)> then) { then(true); }
    // Told whether the video paid out.
    virtual void ShowRewardedVideoAd(std::string_view /*placement*/, std::string_view /*location*/,
                                     const EconomyChange& /*change*/, std::function<void(bool)> callback = {}) {
        if (callback) callback(false);
    }
};
