// An island of the map with all that stands on it. It is put together when it first comes near the screen, and
// switched off while it is far away.
#pragma once

#include <vector>

#include "engine/object/Object.h"
#include "map/MapLayout.h"

class Character;
class IslandGround;
class LevelNode;
class LockedIslandProp;
class MapPath;
class Sprite;

class IslandSelector : public Component {
  public:
    // The stops of the way to the next island are in this one's units; none on the last island of a map.
    void Plan(const IslandPlan& newPlan, int newIsland, std::vector<Vec2> newWayOut);

    int IslandNumber() const { return island + 1; }
    bool IsIslandLocked() const;
    Rect Area() const;  // in units of the map
    Vec2 PlaceOf(int levelIndex) const;
    // Along its path; from the last level on it leads to the next island.
    Vec2 PlaceOnWay(float stop) const;
    int StopOf(int levelIndex) const { return levelIndex - firstLevel; }
    float LastStop() const;
    LevelNode* NodeOf(int levelIndex) const;

    void SetNear(bool isNear);
    void Refresh();
    void SetReached(float stop);
    void Reveal();  // out of the mist

  private:
    void Build();
    Object& MakeGroup(const char* name, int depth);
    void MakePlants(Object& group);
    void MakeNodes(Object& group);
    void MakeCreature(Object& group);
    void MakeName();
    void SetMist(float mist);
    bool IsFree(Vec2 place, float radius) const;

    IslandPlan plan;
    int island = 0;
    int firstLevel = 0;
    std::vector<Vec2> wayOut;
    bool isBuilt = false;

    IslandGround* ground = nullptr;
    MapPath* path = nullptr;
    LockedIslandProp* clouds = nullptr;
    Character* creature = nullptr;
    std::vector<Object*> cage;
    std::vector<LevelNode*> nodes;
    std::vector<Vec2> plants;  // their places
    std::vector<Sprite*> greenery;
};
