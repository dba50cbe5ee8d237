// What stands on an island beside its levels: the landmark that it has its name from, and what grows there.
#pragma once

#include <vector>

#include "engine/object/Object.h"
#include "map/MapLayout.h"

class IslandGround;
class MapPath;
class Sprite;

class IslandGarden : public Component {
  public:
    void Grow(const IslandPlan& newPlan, const IslandGround& ground, const MapPath& path);
    void SetMist(float mist);

  private:
    struct Thing {
        Vec2 place;
        Image image;
        float scale;
        float radius;  // that others keep away
    };
    std::vector<Thing> FindPlaces(const IslandGround& ground, const MapPath& path) const;
    std::vector<Thing> PlantGroves(const IslandGround& ground, const MapPath& path) const;
    void Put(const Thing& thing, bool isMirrored);

    IslandPlan plan;
    std::vector<Handle<Sprite>> greenery;
};
