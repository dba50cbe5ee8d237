// A guard against double taps: a tap on one guarded button leaves all of them deaf for a moment.
#pragma once

#include "engine/object/ClassInfo.h"

class DisableButtonOnClick : public Component {
  public:
    static constexpr float DISABLED_TIME = 0.3f;  // real time

    void OnClick();
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Class<DisableButtonOnClick>& c);

  private:
    void OnAnyClick();
    void SetTouchable(bool isTouchable);
    Routine ListenAgain();

    RoutineId wait;
};
