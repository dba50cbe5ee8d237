// Stands in for the network of rooms on a desk: asks the development server again and again what is new.
#pragma once

#include <deque>

#include "engine/net/Http.h"
#include "engine/object/Component.h"
#include "publisher_sdk/vendors/RoomNetwork.h"

namespace Quorvane {

class LocalRoomNetwork : public RoomNetwork {
  public:
    LocalRoomNetwork(Component& ownOwner, RoomGuest& ownGuest) : owner(ownOwner), guest(ownGuest) {}

    State CurrentState() const override { return state; }
    void Connect(const std::string& newRoot, const std::string& gameVersion, const std::string& userId) override;
    void Disconnect() override;

    void SetProperties(const RoomProperties& newProperties) override { properties = newProperties; }
    void CreateRoom(const std::string& name, int maxPlayers) override;
    void JoinRoom(const std::string& name) override;
    void LeaveRoom() override;
    void RaiseEvent(int code, const std::string& content, RoomMemory memory) override;

    const std::vector<RoomInfo>& Rooms() const override { return rooms; }
    const std::vector<RoomPlayer>& Players() const override { return players; }

  private:
    // What the server is told. It answers each with the news.
    struct Letter {
        std::string page;
        std::string room;
        HttpFields fields = {};
        void (RoomGuest::*then)() = nullptr;  // once the player is in the room
    };

    struct News;

    void Enter(Letter letter);
    Routine Talk();
    HttpRequest Request(const Letter& letter) const;
    static std::optional<News> Read(const HttpReply& reply);
    void Take(const Letter& letter, News news);
    void TakeAnswer(const Letter& letter, bool isIn);
    void Fail();

    Component& owner;
    RoomGuest& guest;
    std::string root;
    std::string version;
    std::string self;
    RoomProperties properties;

    State state = State::Disconnected;
    RoutineId talk;
    std::deque<Letter> letters;

    std::string room;
    int lastRaised = 0;  // the server knows by its number what it has got before
    int lastHeard = -1;  // not yet in the room
    int revision = 0;    // of all that the server has told
    std::vector<RoomInfo> rooms;
    std::vector<RoomPlayer> players;
};

}  // namespace Quorvane
