// One map: its islands, who stands on it, and the way on after a won level.
#pragma once

#include <optional>
#include <vector>

#include "map/MapLayout.h"
#include "map/MapScene.h"

class IslandSelector;
class MapAvatars;
class PinchPan;

class CurrentMapViewManager : public MapScene {
  public:
    static constexpr float playZoom = 0.8f;
    static constexpr float farZoom = 0.25f;  // held at what the screen's shape allows

    // From the scene.
    int mapNumber = 1;
    Handle<MapLayout> layout;
    Handle<PinchPan> camera;
    Handle<Object> islandsAnchor;
    Handle<MapAvatars> avatars;
    Handle<Object> fog;         // beyond the last island
    Handle<Object> endOfMap;    // the place of islands to come
    Handle<Object> lifeAnchor;  // clouds, birds and sharks
    Handle<Object> nextMapButton;
    Handle<Object> previousMapButton;

    int MapNumber() const override { return mapNumber; }
    int CurrentVisibleIslandIndex() const override;
    bool HasPlayerArrived() const override;
    bool IsZoomedOut() const override;
    void ZoomOut() override;
    void ZoomIn() override;
    void ReturnToNextLevel() override;
    void ShowProgress(bool hasPlayerMoved) override;
    void FlyInto(int levelIndex) override;
    void ComeBack() override;
    void RunOut(bool upwards) override;
    void ComeIn(bool upwards) override;
    void RevealAnyNewIslands() override;
    void RevealTillIsland(int target);

    void OnGoNextMapButtonMsg();
    void OnGoPreviousMapButtonMsg();

    void OnStart() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    static void Describe(Class<CurrentMapViewManager>& c);

  private:
    struct View {
        float zoom;
        Vec2 middle;
    };

    void MakeIslands();
    void MakeLife();
    void PlaceEndOfMap();
    void WakeWhatIsNear(int mostIslands);
    void ShowMapButtons(const Rect& seen);
    void PlayAmbience();
    void PlayWeather();

    bool IsAtRest() const { return IsRunning() && !isTravelling && !islandSelectors.empty(); }
    void Arrive();
    void TakeInNewIslands();
    void PlaceAvatars();
    View ViewOf(Vec2 place, int levelIndex) const;
    void LookAt(int node);
    void ComeNear();
    void SkipLevel();
    Routine MoveToNextLevel(int fromLevel, int toLevel);
    Routine WalkOn(IslandSelector* island, float from, float to, double time);
    Routine CrossToNextIsland(IslandSelector* from, Vec2 landing);
    IslandSelector* IslandOfLevel(int levelIndex) const;  // none on other maps
    std::optional<Vec2> PlaceOfNode(int node) const;

    std::vector<Handle<IslandSelector>> islandSelectors;
    Rect lastSeen;
    bool isRaining = false;
    bool isTravelling = false;  // the avatar is on its way
};
