// The flame, as high as the streak, and what its three steps bring.
#pragma once

#include <vector>

#include "events/streak/WinStreakRewardGroup.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/widgets/Countdown.h"

class WinStreakDialog : public UIScreenBase {
  public:
    void ShowData() override;
    static void Describe(Class<WinStreakDialog>& c);

  private:
    void ShowFlame(int tier);
    void ShowCards(int tier);

    Handle<Object> flame;
    Handle<Object> embers;
    std::vector<Handle<Sprite>> steps;  // dots on the bowl
    std::vector<Handle<WinStreakRewardGroup>> cards;
    Handle<Countdown> timeLeft;
};
