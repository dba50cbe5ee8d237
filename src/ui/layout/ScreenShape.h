// Components that suit older screens to the shape of the device's screen. These are laid out 1024 units high, for
// phones of 9 to 16; tablets are wider, some phones narrower.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"

class UiFrame;

// Tells everyone the screen's size, at first and when it changes.
class ScreenSizeMonitor : public Component {
  public:
    void OnStart() override;
    void OnUpdate() override;

  private:
    void Record();
    Vec2 lastSize;
};
