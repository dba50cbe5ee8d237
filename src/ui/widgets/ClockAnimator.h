// A clock whose hands jump on once a second. It shows that time passes, not which.
#pragma once

#include "engine/object/Object.h"

class ClockAnimator : public Component {
  public:
    static constexpr float shortHandIncrement = 30;
    static constexpr float longHandIncrement = 90;

    void OnEnable() override;
    static void Describe(Class<ClockAnimator>& c);

  private:
    Routine Tick();

    Handle<Object> shortHandPivot;
    Handle<Object> longHandPivot;
    float shortHandAngle = 0;
    float longHandAngle = 0;
};
