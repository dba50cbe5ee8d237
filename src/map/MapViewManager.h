// Where the player and his friends stand on the maps, and which map shows. A won level moves the player on when the map
// is shown again. What the game server remembers of the way comes through MapSync.
#pragma once

#include <vector>

#include "core/SingleInstance.h"
#include "levels/MapProgress.h"
#include "ports/MapPort.h"

class MapScene;
class Notification;

class MapViewManager : public SingleInstance<MapViewManager>, public MapPort {
  public:
    // The level was thrown by the die behind the last island: it leaves the player where he is.
    bool isPlayingRandomLevel = false;
    bool isInFront = true;  // as the bar below says, which leads to other screens

    MapProgress& Progress() { return progress; }
    // The furthest node by the levels that are won: ahead of the progress until the map has shown the way there.
    int FurthestNode() const;
    bool IsLastUnlockedLevel_LateMapUpdate() const;  // the next level to play is the newest, or thrown by the die
    const std::vector<FriendMapPosition>& Friends() const { return friends; }
    void Meet(const std::vector<FriendMapPosition>& known);
    void OpenGate();

    void LoadCurrentMap();
    void HideCurrentMap();
    void ShowMap(int mapNumber);
    void TravelTo(int mapNumber);  // through the clouds between them
    void FlyIntoLevel();           // that was chosen last
    void ShowWorkInProgress();
    void ShowChanges(bool hasPlayerMoved = false);      // that came from elsewhere
    void ChooseLevel(int node, bool isRandom = false);  // by a touch on the map
    void ThrowDie();                                    // behind the last island, for a level at random
    int CurrentVisibleIslandIndex() const;              // over all maps; 0 without a map
    void OnZoomOutButtonClicked();
    void OnZoomInButtonClicked();
    void ReturnToNextLevel();  // also from another map

    void ResetForNewPlayer();
    void RevealAnyNewIslands() override;
    bool IsInFront() const override { return isInFront; }
    bool ComeNearer() override;
    bool HasPlayerArrived() const override;
    bool ChooseNextLevel() override;
    void ChooseLevelToPlay() override;
    void ShowIsland(Object& place, int island) override;

    void OnBegin() override;
    void OnStart() override;
    void OnDestroy() override;

  private:
    void OnGameWon();
    void OnSelectedMapNode(const Notification& note);
    void UnloadCurrentMap();
    static void TintClouds(int island);  // as the sky there

    MapProgress progress;
    std::vector<FriendMapPosition> friends;
    Handle<MapScene> view;
};
