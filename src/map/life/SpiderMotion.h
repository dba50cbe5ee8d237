// A spider that comes down on its thread, shakes, and climbs back; then again somewhere beside. On real time, so that
// it goes on over a paused game.
#pragma once

#include "engine/object/Object.h"

class ShakeObject;

class SpiderMotion : public Component {
  public:
    float maxX = 300;
    float minTime = 1;  // seconds for the way down
    float maxTime = 2;
    float minDelay = 1;
    float maxDelay = 2;
    float minY = 0;
    float maxY = 200;
    float shakeTime = 0.5f;
    Handle<ShakeObject> shakeObject;

    void OnStart() override;
    static void Describe(Class<SpiderMotion>& c);

  private:
    void Launch();
    void Arrive(float time);
    Routine Shake();

    float originalY = 0;
};
