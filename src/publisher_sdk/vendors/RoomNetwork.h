// A network of rooms, in which the games of a few players hear each other. On a desk the development server has it.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

class Component;

namespace Quorvane {

using RoomProperties = std::map<std::string, std::string>;  // what a player's game tells the others about itself

struct RoomPlayer {
    std::string id;
    RoomProperties properties = {};
    bool isHere = true;  // false: the line is broken, and the place kept for a while
};

struct RoomInfo {
    std::string name;
    RoomPlayer host = {};
};

// Who comes into the room later hears what was kept, and then what follows.
enum class RoomMemory {
    None,
    Add,    // keeps the event
    Remove  // forgets an equal one that was kept; nobody hears of it
};

// Hears what happens, always in a later frame.
class RoomGuest {
  public:
    virtual ~RoomGuest() = default;

    virtual void OnConnected() {}
    virtual void OnFailedToConnect() {}
    virtual void OnConnectionFail() {}  // after it had been there

    virtual void OnCreatedRoom() {}
    virtual void OnJoinedRoom() {}
    virtual void OnRefusedRoom() {}  // the name is taken; or the room is full, or gone
    virtual void OnLeftRoom() {}     // without wanting to: the room is gone, or has given the place away

    virtual void OnRoomsChanged() {}
    virtual void OnPlayersChanged() {}
    virtual void OnRaisedEvent(int /*eventCode*/, const std::string& /*content*/, const std::string& /*senderId*/) {}
};

class RoomNetwork {
  public:
    // That of the desk, unless another has been put in its place. Works as routines of the owner.
    static std::unique_ptr<RoomNetwork> Make(Component& owner, RoomGuest& guest);
    static inline std::function<std::unique_ptr<RoomNetwork>(Component& owner, RoomGuest& guest)> makeOther;

    virtual ~RoomNetwork() = default;

    enum class State { Disconnected, Connecting, Ready, Entering, InRoom };
    virtual State CurrentState() const = 0;

    virtual void Connect(const std::string& root, const std::string& gameVersion, const std::string& userId) = 0;
    virtual void Disconnect() = 0;  // what has been raised before still goes out

    virtual void SetProperties(const RoomProperties& properties) = 0;  // of this player, from the next room on
    virtual void CreateRoom(const std::string& name, int maxPlayers) = 0;
    virtual void JoinRoom(const std::string& name) = 0;
    virtual void LeaveRoom() = 0;
    virtual void RaiseEvent(int code, const std::string& content, RoomMemory memory) = 0;

    virtual const std::vector<RoomInfo>& Rooms() const = 0;      // that still have a place
    virtual const std::vector<RoomPlayer>& Players() const = 0;  // of the room, with this one
};

}  // namespace Quorvane
