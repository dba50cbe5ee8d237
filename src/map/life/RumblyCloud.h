// A cloud that flashes now and then, as if there were lightning inside.
#pragma once

#include "engine/draw/Sprite.h"

class RumblyCloud : public Component {
  public:
    float minIdleTime = 4;
    float maxIdleTime = 10;
    float minRumbleTime = 0.5f;
    float maxRumbleTime = 1;
    float maxRumbleWhiteness = 1;
    float noiseSpeed = 10;

    void OnCreate() override;
    void OnEnable() override;
    static void Describe(Class<RumblyCloud>& c);

  private:
    Routine Rumble();

    Color originalColor;
    float noisePhase = 0;
};
