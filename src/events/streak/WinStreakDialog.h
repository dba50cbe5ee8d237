// The flame, as high as the streak, and what its three steps bring.
#pragma once

#include <vector>

#include "engine/text/Label.h"
#include "events/streak/WinStreakRewardGroup.h"
#include "ui/screens/UIScreenBase.h"

class WinStreakDialog : public UIScreenBase {
  public:
    void ShowData() override;
    static void Describe(Class<WinStreakDialog>& c);

  private:
    void ShowFlame(int tier);
    void ShowCards(int tier);
    Routine CountDown();

    Handle<Object> flame;
    Handle<Object> embers;
    std::vector<Handle<Sprite>> steps;  // dots on the bowl
    std::vector<Handle<WinStreakRewardGroup>> cards;
    Handle<Label> timeLeft;
};
