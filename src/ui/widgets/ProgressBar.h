// Shows a share as the length of its sprite, whose round ends keep their shape.
#pragma once

#include "engine/draw/Sprite.h"

class ProgressBar : public Component {
  public:
    void SetValue(float share);  // 0 to 1
    float Value() const { return value; }

    void OnCreate() override;

  private:
    float fullWidth = 0;
    float value = 0;
};
