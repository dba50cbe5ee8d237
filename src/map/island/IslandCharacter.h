// The creature of an island: a shadow until somebody comes, caged until its last level is won, then free.
#pragma once

#include <vector>

#include "engine/object/Object.h"
#include "map/MapLayout.h"

class Character;

class IslandCharacter : public Component {
  public:
    void Settle(const IslandPlan& plan, int island);
    void Show(bool isFreed, bool isSilhouetted);

  private:
    Object& MakeBars(const char* image, Vec2 place, float size);

    Handle<Character> creature;
    std::vector<Handle<Object>> cage;
};
