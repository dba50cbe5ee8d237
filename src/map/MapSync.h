// What the game server remembers of the player's way, joined with what this device knows. Nothing is ever lowered.
#pragma once

#include <algorithm>
#include <string>

#include "core/SingleInstance.h"

class Notification;

class MapSync : public SingleInstance<MapSync> {
  public:
    void QueryServer();  // its answer goes to OnMapResponse
    void OnMapResponse(const std::string& reply);

    // Whoever else talks with the game server about the player's way shows it as well.
    void StartSyncIndicator() { ++syncCount; }
    void StopSyncIndicator() { syncCount = std::max(0, syncCount - 1); }
    int SyncsRunning() const { return syncCount; }
    bool HasSyncFailed() const { return hasSyncFailed; }

    void OnBegin() override;

  private:
    void OnConnectivityChange(const Notification& note);
    Routine TryAgainLater();
    void TellOfError(const std::string& reply);

    int syncCount = 0;
    bool hasSyncFailed = false;
    RoutineId nextTry;
};
