// The bad weather over an island that the player has not come to. The clouds part when it is reached.
#pragma once

#include <vector>

#include "engine/object/Object.h"

class LockedIslandProp : public Component {
  public:
    void Cover(Vec2 size, Vec2 sight, int islandNumber);  // but not the sight
    void SetLocked(bool isLocked);                        // at once
    void Part();                                          // the clouds drift away

  private:
    void AddCloud(Vec2 place, float scale);

    std::vector<Handle<Object>> clouds;
};
