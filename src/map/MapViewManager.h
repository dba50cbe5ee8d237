// Where the player stands on the maps, and which map shows. A won level moves the player on when the map is
// shown again.
#pragma once

#include "core/SingleInstance.h"
#include "core/messages/Notification.h"
#include "levels/MapProgress.h"

class CurrentMapViewManager;

class MapViewManager : public SingleInstance<MapViewManager> {
  public:
    // The game-over dialog's Next asked for the next level's dialog.
    bool shouldAutoShowLevelInfoScreen = false;

    MapProgress& Progress() { return progress; }
    // The furthest node by the levels that are won: ahead of the progress until the map has shown the way there.
    int FurthestNode() const;

    void LoadCurrentMap();
    void HideCurrentMap();
    void ShowMap(int mapNumber);
    void ShowWorkInProgress();

    void OnBegin() override;

  private:
    void OnGameWon();
    void OnSelectedMapNode(const Notification& note);
    void UnloadCurrentMap();

    MapProgress progress;
    Handle<CurrentMapViewManager> view;
};
