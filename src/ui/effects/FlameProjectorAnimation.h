// Lets a light flicker like a flame between two colours.
#pragma once

#include "engine/object/Object.h"

class Sprite;

class FlameProjectorAnimation : public Component {
  public:
    Color color1;
    Color color2;
    float colorPhasorSpeed = 1;
    float minBrightness = 0.8f;
    float maxBrightness = 1;
    float phasorSpeed = 1;

    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Class<FlameProjectorAnimation>& c);

  private:
    Handle<Sprite> light;
    float phasor = 0;
    float colorPhasor = 0;
};
