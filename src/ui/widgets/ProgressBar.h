// Shows a share as the length of its sprite, whose round ends keep their shape. It is drawn from the left, around the
// middle of its parent; where people read from the right, it fills from there.
#pragma once

#include "engine/draw/Sprite.h"

class ProgressBar : public Component {
  public:
    void SetValue(float share);  // 0 to 1
    float Value() const { return value; }

    void OnCreate() override;

  private:
    float fullWidth = 0;
    Vec2 start;
    float value = 0;
};
