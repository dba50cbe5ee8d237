// Lives are the inventory's item of that name; this is what the game asks about them. Playing costs one, winning
// gives it back, and while lives are unlimited levels cost nothing.
#pragma once

#include "core/SingleInstance.h"

class LiveManager : public SingleInstance<LiveManager> {
  public:
    int Lives() const;
    int MaxRechargeableLives() const;
    int LifeReplenishTimeInSeconds() const;
    int SecondsLeftToReplenishALife() const;
    bool IsFull() const { return Lives() >= MaxRechargeableLives(); }

    bool HasInfiniteLives() const;  // a subscription, or free hearts
    bool IsPlayingFree() const;     // then, and for whoever is still at the first lesson
    bool CanPlay() const { return HasInfiniteLives() || Lives() > 0; }

    // `debug` takes one also while lives are unlimited.
    void ConsumeLife(bool debug = false);
    void RechargeLife();

    void OnBegin() override;
};
