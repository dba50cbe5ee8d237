// A bird that circles without a plan over where it was put.
#pragma once

#include "engine/object/Object.h"

class BirdMotion : public Component {
  public:
    static constexpr float ROTATE_FACTOR = 0.1f;

    float distance = 1000;
    float phasorSpeed = 10;

    void OnCreate() override;
    void OnUpdate() override;
    void OnDestroy() override;
    static void Describe(Class<BirdMotion>& c);

  private:
    float phasor = 0;
    Vec2 originalPos;
    Vec2 prevPos;
    Vec2 heading{1, 0};
};
