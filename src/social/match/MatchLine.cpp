/*
 * Keeps the line to the room network up for as long as isNeeded is set. Connect sets it, and a
 * routine started by the constructor checks the state at intervals and connects again where the
 * line is down or stuck. LeaveRoomAndDisconnect clears it at once but leaves a frame later.
 */
#include "social/match/MatchLine.h"

#include "core/net/Servers.h"
#include "social/account/SocialManager.h"
#include "ui/text/Localization.h"

using Quorvane::RoomNetwork;

namespace {

constexpr const char* gameVersion = "1.0";
constexpr const char* clientVersion = "26";

}  // namespace

MatchLine::MatchLine(Component& ownOwner, RoomNetwork& ownNetwork) : owner(ownOwner), network(ownNetwork) {
    owner.Start(CheckConnection());
}

void MatchLine::Connect() {
    // A leave still waiting for its frame would cut the new line, so it is carried out first.
    if (isLeaving) LeaveNow();
    isNeeded = true;
    self = SocialManager::ServerUserId();
    SocialManager::Instance()->GetFriendsUsingApp([](bool) {});  // by now their names are of use
    UpdateLocalPlayerCustomProperties();
    network.Connect(Servers::Url(Servers::gameServer, "rooms/"), gameVersion, self);
}

void MatchLine::UpdateLocalPlayerCustomProperties() {
    network.SetProperties({{"clientVersion", clientVersion},
                           {"language", Localization::Language()},
                           {"name", SocialManager::Instance()->UserId()}});
}

Routine MatchLine::CheckConnection() {
    int misfires = 0;
    while (true) {
        co_await RealSeconds(timeBetweenChecks);
        if (!isNeeded) continue;
        const RoomNetwork::State state = network.CurrentState();
        const bool isStuck = state == RoomNetwork::State::Connecting || state == RoomNetwork::State::Entering;
        if (state == RoomNetwork::State::Disconnected) Connect();
        if (!isStuck) misfires = 0;
        // One stuck check may just be a slow connection. The second in a row cuts the line and
        // starts anew.
        if (!isStuck || ++misfires < 2) continue;
        misfires = 0;
        network.Disconnect();
        Connect();
    }
}

void MatchLine::OnApplicationPause(bool isPaused) {
    if (isPaused) {
        // isNeeded stays as it is, so the return from the pause knows whether to connect.
        network.Disconnect();
    } else if (isNeeded) {
        Connect();
    }
}

void MatchLine::LeaveRoomAndDisconnect() {
    isNeeded = false;
    if (!isLeaving) leaving = owner.Start(LeaveSoon());
}

Routine MatchLine::LeaveSoon() {
    isLeaving = true;
    co_await NextFrame();
    LeaveNow();
}

void MatchLine::LeaveNow() {
    owner.Stop(leaving);
    isLeaving = false;
    network.LeaveRoom();
    network.Disconnect();
}
