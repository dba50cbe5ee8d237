// Base of the buttons that switch something on and off, with a look for each state.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"

class ToggleButton : public Component {
  public:
    // Looks that aren't set are skipped.
    Handle<Object> enabledSprite;
    Handle<Object> disabledSprite;
    Handle<Object> LogoutSprite;

    void SetEnabledState(bool isOn);  // the logout look stays as it is
    void SetEnabledState(int state);  // 0 enabled, 1 disabled, 2 logout, else none

    static void Describe(Class<ToggleButton>& c);
};
