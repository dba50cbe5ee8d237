// For buttons that must not be hit twice: a tap on one of them makes all of them deaf for a moment, also while the game
// is paused. It lies over its button and takes the touches until then.
#pragma once

#include "engine/input/TouchArea.h"

class DisableButtonOnClick : public TouchArea {
  public:
    static constexpr double DISABLED_TIME = 0.3;

    void OnClick();
    void Click() override {}

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Class<DisableButtonOnClick>& c);

  private:
    void OnButtonClick();
    Routine Rest();

    bool isResting = false;
};
