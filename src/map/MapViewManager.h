// Where the player stands on the maps, and which map shows. A won level moves the player on when the map is
// shown again; the game server's memory of the way is joined with the device's.
#pragma once

#include <algorithm>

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

    void LoadCurrentMap();
    void HideCurrentMap();
    void ShowMap(int mapNumber);
    void TravelTo(int mapNumber);  // through the clouds between them
    void FlyIntoLevel();           // that was chosen last
    void ShowWorkInProgress();
    void ShowChanges();                                 // an event has begun that marks levels
    void ChooseLevel(int node, bool isRandom = false);  // by a touch on the map
    int CurrentVisibleIslandIndex() const;              // over all maps; 0 without a map
    void OnZoomOutButtonClicked();
    void OnZoomInButtonClicked();
    void ReturnToNextLevel();  // also from another map

    // Asks the game server; its answer goes to OnMapResponse.
    void QueryServer();
    void OnMapResponse(const std::string& reply);
    // Whoever else talks with the game server about the player's way shows it as well.
    void StartSyncIndicator() { ++syncCount; }
    void StopSyncIndicator() { syncCount = std::max(0, syncCount - 1); }
    int SyncsRunning() const { return syncCount; }
    bool HasSyncFailed() const { return hasSyncFailed; }

    void ResetForNewPlayer();
    void RevealAnyNewIslands() override;
    bool IsInFront() const override { return isInFront; }
    bool ComeNearer() override;
    bool HasPlayerArrived() const override;
    bool ChooseNextLevel() override;
    void ShowIsland(Object& place, int island) override;

    void OnBegin() override;
    void OnStart() override;
    void OnDestroy() override;

  private:
    void OnGameWon();
    void OnSelectedMapNode(const Notification& note);
    void OnConnectivityChange(const Notification& note);
    void OpenGate();
    void UnloadCurrentMap();
    static void TintClouds(int island);  // as the sky there

    bool JoinWithServer(const MapStatusData& server);
    void TakeOver(const MapStatusData& status);
    void Meet(const std::vector<FriendMapPosition>& known);
    static void CountJoinedFriends(const std::vector<FriendMapPosition>& known);

    MapProgress progress;
    std::vector<FriendMapPosition> friends;
    Handle<MapScene> view;
    int syncCount = 0;
    bool hasSyncFailed = false;
};
