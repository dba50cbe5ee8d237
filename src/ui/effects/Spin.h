// Turns its object evenly, also while the game is paused.
#pragma once

#include "engine/object/ClassInfo.h"
#include "engine/object/Object.h"
#include "engine/time/Clock.h"

class Spin : public Component {
  public:
    float speed = 90;  // degrees a second

    void OnUpdate() override { Host().SetRotation(Host().Rotation() + speed * Clock::UnscaledDelta()); }
    static void Describe(Class<Spin>& c) { c.Field("speed", &Spin::speed); }
};
