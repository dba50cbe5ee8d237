// Keeps the game on the whole screen of an Android device, without the system's bars.
#pragma once

#include <string_view>

#include "engine/object/Component.h"

class DisableAndroidNavigationUI : public Component {
  public:
    // From Android 5 on, by the system's own description: "Android OS 8.1.0 / API-27".
    static bool IsImmersiveModeSupportedProperly(std::string_view system);

    void OnEnable() override { DisableNavUI(); }
    void OnApplicationFocus(bool /*hasFocus*/) override { DisableNavUI(); }
    void OnApplicationPause(bool isPaused) override;

  private:
    void DisableNavUI();
};
