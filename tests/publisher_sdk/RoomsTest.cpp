// Two games and the development server's rooms between them.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"
#include "publisher_sdk/vendors/RoomNetwork.h"
#include "tools/devserver/rooms/Rooms.h"

namespace {

using Quorvane::RoomMemory;
using Quorvane::RoomNetwork;
using testing::ElementsAre;

// Three guests talk to one server inside the test process. The server is declared before the
// games, so it is destroyed after them and their networks never outlive it.
class RoomsTest : public testing::Test {
  protected:
    // A guest that writes each callback down as one entry, so that a test can compare both content
    // and order. The network keeps a way back to this object, so a Game has to stay where it was
    // made.
    struct Game : Quorvane::RoomGuest {
        explicit Game(const std::string& ownId) : id(ownId) {
            network = RoomNetwork::Make(Object::Create(id).Add<Line>(), *this);
        }
        void OnCreatedRoom() override { heard.push_back("created"); }
        void OnJoinedRoom() override { heard.push_back("joined"); }
        void OnRefusedRoom() override { heard.push_back("refused"); }
        void OnLeftRoom() override { heard.push_back("left"); }
        void OnFailedToConnect() override { heard.push_back("no line"); }
        void OnConnectionFail() override { heard.push_back("broken"); }
        void OnRaisedEvent(int code, const std::string& content, const std::string& sender) override {
            heard.push_back(Text(sender, " ", code, " ", content));
        }
        // Make wants a component besides the guest; this one has no behaviour of its own.
        struct Line : Component {};

        const std::string id;
        std::unique_ptr<RoomNetwork> network;
        std::vector<std::string> heard;
    };

    // The clock, the permission for plain http and the room pages have to be in place before the
    // first Connect. A short untilNextLook keeps the many waits below brief.
    RoomsTest() {
        Clock::DriveByHand();
        Http::AllowPlainHttp(true);
        AddRoomPages(server, {.untilNextLook = 0.05});
        for (Game* game : {&host, &guest, &third}) Connect(*game);
    }
    ~RoomsTest() override { World::Clear(); }

    void Connect(Game& game) {
        game.network->Connect(server.Url("rooms/"), "1.0", game.id);
        EXPECT_TRUE(Until([&] { return game.network->CurrentState() == RoomNetwork::State::Ready; }));
    }
    template <class Condition>
    static bool Until(const Condition& condition) {
        // The limit is in real time, although the frames advance game time by 0.01, because the
        // answers come from a real server at their own pace.
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
        while (!condition() && std::chrono::steady_clock::now() < end) RunFrame(0.01);
        // Asked once more, so that a condition fulfilled by the very last frame still counts.
        return condition();
    }
    // Only the last entry is compared. An entry that comes after the expected one would hide it.
    static void Hear(Game& game, const std::string& last) {
        EXPECT_TRUE(Until([&] { return !game.heard.empty() && game.heard.back() == last; })) << last;
    }
    // The properties are set before the room is made, so the guest finds them on joining. The
    // guest waits until the room is in its list. With two places, the room is full afterwards.
    void Meet() {
        host.network->SetProperties({{"language", "Arabic"}});
        host.network->CreateRoom("room", 2);
        Hear(host, "created");
        EXPECT_TRUE(Until([&] { return !guest.network->Rooms().empty(); }));
        guest.network->JoinRoom("room");
        Hear(guest, "joined");
    }

    DevServer server;
    Game host{"hana"}, guest{"rosa"}, third{"leila"};
};

TEST_F(RoomsTest, WhoIsInARoomHearsTheOther) {
    Meet();
    EXPECT_EQ(guest.network->Players().front().properties.at("language"), "Arabic");
    // Refused because both places are taken; the next attempt is refused because there is no such
    // room. The guest hears the same word for both.
    third.network->JoinRoom("room");
    Hear(third, "refused");
    third.network->JoinRoom("another");
    Hear(third, "refused");

    // Arabic letters, an ampersand and quotes have to survive the way to the server and back
    // unchanged.
    host.network->RaiseEvent(2, "جزيرة & \"more\"", RoomMemory::None);
    Hear(guest, "hana 2 جزيرة & \"more\"");
    guest.network->RaiseEvent(6, "", RoomMemory::None);
    Hear(host, "rosa 6 ");

    // What is said on leaving is still heard.
    guest.network->RaiseEvent(0, "bye", RoomMemory::None);
    // No frame runs between the last event and the leaving, so the event is still waiting to be
    // sent. It has to go out first, or the host would see the place empty without hearing "bye".
    guest.network->LeaveRoom();
    guest.network->Disconnect();
    EXPECT_TRUE(Until([&] { return host.network->Players().size() == 1; }));
    EXPECT_EQ(host.heard.back(), "rosa 0 bye");
}

// The network may lose an answer, or deliver a question two times.
TEST_F(RoomsTest, WhatIsSaidOnceIsHeardOnce) {
    Meet();
    int told = 0;
    for (const DevFault fault : {DevFault::Twice, DevFault::Broken, DevFault::Wrong, DevFault::Nonsense}) {
        server.Order("/rooms/raise", fault);
        // The number makes each text different, so Hear can't be content with the one from the
        // round before. The full list at the end then shows that a repeated question added nothing
        // and a spoiled answer lost nothing.
        host.network->RaiseEvent(1, Text("told ", ++told), RoomMemory::None);
        Hear(guest, Text("hana 1 told ", told));
    }
    EXPECT_THAT(guest.heard, ElementsAre("joined", "hana 1 told 1", "hana 1 told 2", "hana 1 told 3", "hana 1 told 4"));
}

TEST_F(RoomsTest, WhoComesLateHearsWhatWasKept) {
    host.network->CreateRoom("room", 2);
    Hear(host, "created");
    // Add keeps an event for latecomers, Remove strikes the kept one with the same code and
    // content, and None reaches only those present. Of these five calls, events 1 and 4 remain.
    host.network->RaiseEvent(1, "kept", RoomMemory::Add);
    host.network->RaiseEvent(2, "struck", RoomMemory::Add);
    host.network->RaiseEvent(3, "for those who are here", RoomMemory::None);
    host.network->RaiseEvent(2, "struck", RoomMemory::Remove);
    host.network->RaiseEvent(4, "last", RoomMemory::Add);
    const auto isRaise = [](const DevRequest& one) { return one.path == "/rooms/raise"; };
    // The guest may join only when all five have reached the server; otherwise it could hear the
    // later ones as they happen and not from what was kept.
    EXPECT_TRUE(Until([&] { return std::ranges::count_if(server.Requests(), isRaise) == 5; }));
    guest.network->JoinRoom("room");
    Hear(guest, "hana 4 last");
    EXPECT_THAT(guest.heard, ElementsAre("joined", "hana 1 kept", "hana 4 last"));
}

TEST_F(RoomsTest, APlaceIsKeptForAWhile) {
    using std::chrono::milliseconds;
    // Short times let the test live through both stages: after 500 ms the guest is shown as not
    // here, after 1200 ms the place is given up.
    AddRoomPages(server, {.untilNextLook = 0.05, .away = milliseconds(500), .gone = milliseconds(1200)});
    Meet();
    guest.network->Disconnect();
    EXPECT_TRUE(Until([&] { return !host.network->Players().back().isHere; }));
    // Raised with None, so it isn't kept for the room. The guest hears it all the same, because
    // its place was still held while it was away.
    host.network->RaiseEvent(1, "missed", RoomMemory::None);
    Connect(guest);
    guest.network->JoinRoom("room");
    Hear(guest, "hana 1 missed");
    EXPECT_TRUE(Until([&] { return host.network->Players().back().isHere; }));

    guest.network->Disconnect();
    EXPECT_TRUE(Until([&] { return host.network->Players().size() == 1; }));
    Connect(guest);
    guest.network->JoinRoom("room");  // there is a place again
    EXPECT_TRUE(Until([&] { return host.network->Players().size() == 2; }));
}

TEST_F(RoomsTest, ABrokenLineIsNoticedAndLosesNothing) {
    Meet();
    // A hundred spoiled answers for the pages under /rooms/, enough that trying again doesn't help
    // and both sides report the break.
    server.Order("/rooms/", DevFault::Wrong, 100);
    EXPECT_TRUE(Until([&] { return host.heard.back() == "broken" && guest.heard.back() == "broken"; }));
    // A connection that never came about is told as "no line", unlike one that was lost, which is
    // "broken".
    host.network->Connect(server.Url("rooms/"), "1.0", host.id);
    Hear(host, "no line");
    // Said without a connection: it has to wait in the host's network until Connect succeeds,
    // after the remaining faults are cancelled.
    host.network->RaiseEvent(1, "meanwhile", RoomMemory::None);
    server.CancelOrders();
    Connect(host);
    Connect(guest);
    guest.network->JoinRoom("room");
    Hear(guest, "hana 1 meanwhile");
}

}  // namespace
