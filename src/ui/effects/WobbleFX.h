// Lets its object drift and breathe softly around where it rests. Each time that it is shown the motion begins gently.
#pragma once

#include "engine/object/Object.h"

class WobbleFX : public Component {
  public:
    float NOISE_SPEED = 10;
    float MAX_DISPLACEMENT = 10;
    float Y_OFFSET = 134.53f;  // between the noise of the two directions
    float scaleFrequency = 0.5f;
    float scaleFactor = 30;  // the larger, the less it breathes

    void OnSpawnMsg() { originalPosition = Host().Position(); }

    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;
    static void Describe(Class<WobbleFX>& c);

  private:
    float noiseX = 0;
    float noiseY = 0;
    float scalePhase = 0;
    float share = 0;  // of the motion, while it begins
    Vec2 originalPosition;
    Vec2 initialScale;
};

