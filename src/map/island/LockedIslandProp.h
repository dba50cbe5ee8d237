// The clouds over an island that the player has not come to. They part when it is reached.
#pragma once

#include "engine/object/Object.h"

class LockedIslandProp : public Component {
  public:
    void Cover(Vec2 size, int seed);
    void SetLocked(bool isLocked);  // at once
    void Part();                    // the clouds drift away
};
