// A video that is always ready and ends as the test says, on a device that is online.
#pragma once

#include "core/net/ConnectivityPollManager.h"
#include "engine/object/World.h"
#include "ports/Port.h"
#include "ports/RewardedVideoPort.h"

struct ReadyVideo : RewardedVideoPort {
    ReadyVideo() {
        Port<RewardedVideoPort>::Register(this);
        if (!World::FindFirst<ConnectivityPollManager>()) Object::Create("network").Add<ConnectivityPollManager>();
        GoOnline();
    }
    ~ReadyVideo() override {
        Port<RewardedVideoPort>::Register(nullptr);
        GoOffline();
    }
    // The next ping fails: to be said again after some frames.
    static void GoOnline() { World::FindFirst<ConnectivityPollManager>()->hasPing(true); }
    static void GoOffline() {
        for (int i = 0; i < ConnectivityPollManager::FAILED_PINGS_DISCONNECTION_TRIGGER; ++i) {
            World::FindFirst<ConnectivityPollManager>()->hasPing(false);
        }
    }

    bool RewardedAdReady() const override { return isReady; }
    void ShowRewardedVideoAd(std::string_view name, std::string_view, const EconomyChange&,
                             std::function<void(bool)> callback) override {
        placement = name;
        ends = std::move(callback);
    }

    bool isReady = true;
    std::string placement;  // of the last one
    std::function<void(bool hasPaid)> ends;
};
