// Shakes its object softly and without a pattern while it is enabled.
#pragma once

#include "engine/object/Object.h"

class ShakeObject : public Component {
  public:
    float maxAngle = 15;     // degrees
    float maxMovement = 15;  // units
    float shakeSpeed = 1;
    bool useRealTime = false;

    void OnCreate() override;
    void OnUpdate() override;
    void OnDisable() override;
    static void Describe(Class<ShakeObject>& c);

  private:
    float phase = 0;
    Vec2 originalPos;
};
