// An island of the map with all that stands on it. It is put together when it first comes near the screen, and
// switched off while it is far away.
#pragma once

#include <optional>
#include <vector>

#include "engine/object/Object.h"
#include "map/MapLayout.h"

class FadeWidgetsController;
class IslandCharacter;
class IslandGarden;
class IslandGround;
class IslandStarsInfo;
class LevelNode;
class LockedIslandProp;
class MapPath;

class IslandSelector : public Component {
  public:
    // Without a next island on the last one of a map. The gate, where there is one, lies on the way.
    void Plan(const IslandPlan& newPlan, int newIsland, const IslandPlan* newNext, std::optional<Vec2> newGate);

    int IslandNumber() const { return island + 1; }
    bool IsIslandLocked() const;
    Rect Area() const;  // in units of the map
    Vec2 PlaceOf(int levelIndex) const;
    // Along its path; from the last level on it leads to the next island.
    Vec2 PlaceOnWay(float stop) const;
    int StopOf(int levelIndex) const { return levelIndex - firstLevel; }
    float LastStop() const;
    Rect Land() const;
    float FootOfName() const;  // with the stars
    LevelNode* NodeOf(int levelIndex) const;

    void SetNear(bool isNear);
    void OnCreate() override;
    void Refresh();
    // From the last level's stop on; what the avatar steps on, in units of the map.
    std::vector<Vec2> StepsToNextIsland() const;
    // One stepping place after the other, or all at once.
    void UncoverPathToNextIsland(bool immediately);

    void SetReached(float stop);
    void Reveal();  // out of the mist

  private:
    void Build();
    void LeadPath();
    Object& MakeGroup(const char* name, int depth);
    void MakeNodes(Object& group);
    void MakeName();
    void MakeSteps(Object& group);
    void MakeGlow();
    void OnMapZoomed();
    void SetMist(float mist);

    IslandPlan plan;
    int island = 0;
    int firstLevel = 0;
    std::optional<IslandPlan> next;
    std::optional<Vec2> gate;
    bool isBuilt = false;

    Handle<IslandGround> ground;
    Handle<MapPath> path;
    Handle<LockedIslandProp> clouds;
    Handle<IslandGarden> garden;
    Handle<IslandCharacter> creature;
    Handle<FadeWidgetsController> glow;  // from far away it tells where to play
    Handle<IslandStarsInfo> starsInfo;
    std::vector<Handle<Object>> steps;
    std::vector<Handle<LevelNode>> nodes;
};
