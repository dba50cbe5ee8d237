// Lightning over an island in the clouds. Thunder is heard only from the island that the player looks at.
#pragma once

#include "engine/object/Object.h"

class Sprite;

class IslandLightning : public Component {
  public:
    float deltaX = 100;  // how far to each side it strikes
    float minIdle = 2;
    float maxIdle = 4;
    float minActive = 0.2f;
    float maxActive = 0.5f;
    int islandNumber = 0;

    void OnCreate() override;
    void OnEnable() override;
    static void Describe(Class<IslandLightning>& c);

  private:
    Routine Strike();

    Handle<Sprite> lightning;
};
