// The wheel of prizes: a turn for a video now and then, and more for coins, each dearer than the one before. The prize
// is the player's before the wheel turns.
#pragma once

#include <functional>
#include <optional>

#include "core/SingleInstance.h"
#include "core/time/PersonalEnd.h"
#include "events/luckyspin/LuckySpinData.h"
#include "play/launch/Feature.h"

class LuckySpinManager : public SingleInstance<LuckySpinManager> {
  public:
    static Feature AsFeature();

    bool IsEnabled() const { return settings && settings->IsSpinEnabled(); }
    const LuckySpinData& Settings() const { return *settings; }

    int FreeSpins() const;  // for a video
    int currentSpinCost() const;
    long long getSecondsLeftForAd() const;  // until there is another one; 0: it is there

    // Each hands over the slot that it won.
    void SpinWithAD(std::function<void(int slot)> then);
    std::optional<int> BuySpinTokens();  // nothing: too few coins, and the shop opens

    void OnBegin() override;

  private:
    std::optional<MapSign> Sign() const;
    PersonalEnd EndOfPause() const;
    void ParseFromDynamicData();
    void CountVideoSpin();
    Routine AwaitRefill();

    std::optional<LuckySpinData> settings;
    RoutineId refill;
};
