// Tells everyone the screen's size, at first and when it changes.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/object/Component.h"

class ScreenSizeMonitor : public Component {
  public:
    void OnStart() override;
    void OnUpdate() override;

  private:
    void Record();
    Vec2 lastSize;
};
