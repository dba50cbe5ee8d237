// One map: its islands, the player's avatar, and the way on after a won level.
#pragma once

#include <vector>

#include "engine/object/Object.h"
#include "map/MapLayout.h"

class IslandSelector;
class PinchPan;

class CurrentMapViewManager : public Component {
  public:
    // From the scene.
    int mapNumber = 1;
    Handle<MapLayout> layout;
    Handle<PinchPan> camera;
    Handle<Object> islandsAnchor;
    Handle<Object> avatar;
    Handle<Object> nextMapButton;
    Handle<Object> previousMapButton;

    void OnGoNextMapButtonMsg();
    void OnGoPreviousMapButtonMsg();

    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    static void Describe(Class<CurrentMapViewManager>& c);

  private:
    void MakeIslands();
    std::vector<Vec2> WayOut(int island) const;
    void WakeWhatIsNear();
    void ShowMapButtons();

    void Arrive();
    void PlaceAvatar(int node);
    Routine MoveToNextLevel(int fromLevel, int toLevel);
    void AutoShowLevelInfo(int node);
    IslandSelector* IslandOfLevel(int levelIndex) const;  // none on other maps

    std::vector<IslandSelector*> islandSelectors;
    Rect lastSeen;
};
