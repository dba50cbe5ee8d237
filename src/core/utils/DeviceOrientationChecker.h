// The game runs in portrait. Whoever lays out by orientation hears so once, on the first frame.
#pragma once

#include "engine/object/Component.h"

class DeviceOrientationChecker : public Component {
  public:
    static constexpr bool IsPortrait = true;
    void OnStart() override;
};
