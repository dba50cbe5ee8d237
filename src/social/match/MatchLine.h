// The line to the network of rooms. While somebody plays or looks for a match it is made anew wherever it breaks or
// hangs, also after a pause of the game.
#pragma once

#include <string>

#include "engine/object/Component.h"
#include "publisher_sdk/vendors/RoomNetwork.h"

class MatchLine {
  public:
    static constexpr double timeBetweenChecks = 5;  // seconds of real time

    MatchLine(Component& ownOwner, Quorvane::RoomNetwork& ownNetwork);

    void Connect();
    void LeaveRoomAndDisconnect();  // in the next frame: what was raised before still goes out
    void OnApplicationPause(bool isPaused);

    bool IsReady() const { return network.CurrentState() == Quorvane::RoomNetwork::State::Ready && !isLeaving; }
    const std::string& Self() const { return self; }  // the player, at the game server

  private:
    Routine CheckConnection();
    Routine LeaveSoon();
    void LeaveNow();
    void UpdateLocalPlayerCustomProperties();

    Component& owner;
    Quorvane::RoomNetwork& network;
    std::string self;
    bool isNeeded = false;
    bool isLeaving = false;
    RoutineId leaving;
};
