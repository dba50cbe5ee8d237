// Closes a pair of eyes for a moment, now and then.
#pragma once

#include "engine/object/Object.h"

class BlinkEyes : public Component {
  public:
    static constexpr float MIN_TIME_EYES_OPEN = 2;
    static constexpr float MAX_TIME_EYES_OPEN = 4;
    static constexpr float BLINK_TIME = 0.1f;

    Handle<Object> eyesClosed;

    void OnEnable() override { Start(Blink()); }
    static void Describe(Class<BlinkEyes>& c);

  private:
    Routine Blink();
};
