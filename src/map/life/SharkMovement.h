// A shark's fin that follows a path, dives at its end, and comes back from either side after a while.
#pragma once

#include "engine/object/Object.h"

class Spline;

class SharkMovement : public Component {
  public:
    Handle<Spline> spline;
    float minSpeed = 0.06f;  // of the path, in a second
    float maxSpeed = 0.08f;
    float noiseSpeed = 1;
    float minTimeOffScreen = 1;
    float maxTimeOffScreen = 6;

    void OnCreate() override;
    void OnEnable() override;
    void OnDestroy() override;
    static void Describe(Class<SharkMovement>& c);

  private:
    void ChooseDirection();
    Routine Swim();
    void Place();

    float t = 0;  // where on the path
    bool isInReverse = false;
    float noisePhase = 0;
    Vec2 prevPos;
};
