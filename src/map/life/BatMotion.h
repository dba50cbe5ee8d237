// A bat that flits across now and then, from one side to the other.
#pragma once

#include "core/pool/PoolObject.h"

class Animation;

class BatMotion : public PoolObject {
  public:
    static constexpr float OFFSCREEN_XPOS = 400;

    float minXSpeed = 300;
    float maxXSpeed = 500;
    float minYSpeed = -50;
    float maxYSpeed = 50;
    float yDisplacement = 100;
    float minY = -200;
    float maxY = 200;
    float phasorSpeed = 1;
    float minIdleTime = 1;
    float maxIdleTime = 3;
    Handle<Animation> batAnimation;

    // Sends a pooled one away from there; out of sight it returns to its pool.
    void SetPositionAndDespawnWhenOffScreen(Vec2 worldPoint);

    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    static void Describe(Class<BatMotion>& c);

  private:
    void Reset();

    Vec2 speed;
    float originalY = 0;
    float phase = 0;
    double nextFlight = 0;
    bool shouldDespawnOnGoingOffScreen = false;
};
