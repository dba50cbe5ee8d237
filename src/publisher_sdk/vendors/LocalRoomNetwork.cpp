/*
 * Keeps a player in touch with a server of rooms by plain HTTP posts. Creating, joining, leaving
 * and raising only queue a letter; the routine Talk, started by Connect, sends the queue in order
 * and asks for news when it is empty. Read turns an answer into News, and Take brings state, rooms
 * and players up to date before it calls the guest. The guest may call back into this class from
 * there, so the state is looked at again after such calls.
 */
#include "publisher_sdk/vendors/LocalRoomNetwork.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <utility>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace Quorvane {

// What one answer holds. Read builds it whole or not at all, so Take never sees half an answer.
struct LocalRoomNetwork::News {
    struct Event {
        int number;
        int code;
        std::string content;
        std::string sender;
    };
    int revision = 0;
    bool isIn = false;  // the room that was asked about
    std::vector<RoomInfo> rooms = {};
    std::vector<RoomPlayer> players = {};
    std::vector<Event> events = {};
};

static RoomPlayer ReadPlayer(const Json& json) {
    return {.id = json.at("id").get<std::string>(),
            .properties = json.at("properties").get<RoomProperties>(),
            .isHere = json.at("isHere").get<bool>()};
}

std::unique_ptr<RoomNetwork> RoomNetwork::Make(Component& owner, RoomGuest& guest) {
    return makeOther ? makeOther(owner, guest) : std::make_unique<LocalRoomNetwork>(owner, guest);
}

void LocalRoomNetwork::Connect(const std::string& newRoot, const std::string& gameVersion, const std::string& userId) {
    root = newRoot;
    version = gameVersion;
    self = userId;
    state = State::Connecting;
    revision = 0;
    // Two routines at once would both send the front letter. Letters left from before stay queued
    // and go out with the new root, version and player, which Request reads only when it sends.
    owner.Stop(talk);
    talk = owner.Start(Talk());
}

void LocalRoomNetwork::Disconnect() {
    state = State::Disconnected;
    players.clear();
    rooms.clear();
    for (Letter& letter : letters) letter.then = nullptr;  // the rest still goes out, now or with the next connection
}

void LocalRoomNetwork::CreateRoom(const std::string& name, int maxPlayers) {
    Enter({"create", name, {{"places", Text(maxPlayers)}}, &RoomGuest::OnCreatedRoom});
}

void LocalRoomNetwork::JoinRoom(const std::string& name) { Enter({"join", name, {}, &RoomGuest::OnJoinedRoom}); }

// Whoever comes back into the same room hears what he has missed.
void LocalRoomNetwork::Enter(Letter letter) {
    // Disconnect keeps the room's name, LeaveRoom empties it. Whoever raised 5 events, lost the
    // line and joins the same room goes on with number 6; after LeaveRoom he begins again with 1.
    if (room != letter.room) {
        lastRaised = 0;
        lastHeard = -1;
    }
    room = letter.room;
    state = State::Entering;
    // The properties go out only here, so a later SetProperties shows at the next entry.
    letter.fields.push_back({"properties", JsonText(Json(properties))});
    letters.push_back(std::move(letter));
}

void LocalRoomNetwork::LeaveRoom() {
    if (room.empty()) return;
    // The letter takes the old name along while the member is emptied in the same step.
    letters.push_back({"leave", std::exchange(room, {})});
    players.clear();
    if (state != State::Disconnected) state = State::Ready;
}

// While the line is broken it waits.
void LocalRoomNetwork::RaiseEvent(int code, const std::string& content, RoomMemory memory) {
    if (room.empty()) return;
    letters.push_back({"raise",
                       room,
                       {{"number", Text(++lastRaised)},
                        {"code", Text(code)},
                        {"content", content},
                        {"memory", Text(static_cast<int>(memory))}}});
}

// One thing at a time: what has been written, or else a question for news. Without any, the server takes its time.
Routine LocalRoomNetwork::Talk() {
    constexpr int attempts = 3;
    int failures = 0;
    co_await NextFrame();  // as the real one, it never answers within the call
    while (state != State::Disconnected || !letters.empty()) {
        const bool isWritten = !letters.empty();
        // The letter stays at the front until an answer could be read, so a failure sends the same
        // one again.
        const HttpTransfer transfer(Request(isWritten ? letters.front() : Letter{"news", room}));
        co_await Until([&transfer] { return transfer.IsDone(); });
        if (auto news = Read(transfer.Reply())) {
            failures = 0;
            // Copied after the wait, because a Disconnect in the meantime clears its callback, and
            // taken off the queue before Take, whose guest may queue more.
            const Letter answered = isWritten ? letters.front() : Letter{};
            if (isWritten) letters.pop_front();
            // While connecting, the first failure ends it. Later the first and second in a row
            // each wait half a second and the third gives up; any good answer sets the count back
            // to 0.
            Take(answered, std::move(*news));
        } else if (++failures == attempts || state == State::Connecting) {
            Fail();
            co_return;
        } else {
            co_await RealSeconds(0.5);
        }
    }
}

HttpRequest LocalRoomNetwork::Request(const Letter& letter) const {
    // The room is the letter's own, since the player may be elsewhere by the time it is sent.
    HttpFields fields = {{"version", version},
                         {"player", self},
                         {"room", letter.room},
                         {"heard", Text(lastHeard)},
                         {"revision", Text(revision)}};
    fields.insert(fields.end(), letter.fields.begin(), letter.fields.end());
    return {.url = root + letter.page, .post = Http::EncodeForm(fields), .totalSeconds = 5, .mayMove = false};
}

std::optional<LocalRoomNetwork::News> LocalRoomNetwork::Read(const HttpReply& reply) {
    if (!reply.IsGood()) return {};
    try {
        const Json json = ParseJson(reply.body);
        News news{.revision = json.at("revision").get<int>(), .isIn = json.at("isIn").get<bool>()};
        for (const Json& one : json.at("rooms")) {
            news.rooms.push_back({one.at("name").get<std::string>(), ReadPlayer(one.at("host"))});
        }
        for (const Json& one : json.at("players")) news.players.push_back(ReadPlayer(one));
        for (const Json& one : json.at("events")) {
            news.events.push_back({one.at("number").get<int>(), one.at("code").get<int>(),
                                   one.at("content").get<std::string>(), one.at("sender").get<std::string>()});
        }
        return news;
    } catch (const std::exception& error) {
        Log::Warning("The network of rooms can't be understood: ", error.what());
        return {};
    }
}

void LocalRoomNetwork::Take(const Letter& letter, News news) {
    if (state == State::Disconnected) return;
    // With 4 stored and 5 arriving this is true and 5 is kept; the same number again gives false.
    const bool hasChanged = std::exchange(revision, news.revision) != news.revision;
    rooms = std::move(news.rooms);
    if (state == State::Connecting) {
        state = State::Ready;
        guest.OnConnected();
    }
    // While the player is entering, the answer to an earlier letter says nothing about the new
    // room and must not decide on it.
    if (letter.then || state == State::InRoom) {
        players = std::move(news.players);
        TakeAnswer(letter, news.isIn);
    }
    for (const News::Event& event : news.events) {
        if (state != State::InRoom) return;  // whoever heard the last one has left
        // Set before the guest hears of it: if he goes straight into another room, Enter sets it
        // to -1, and that has to stand.
        lastHeard = event.number;
        guest.OnRaisedEvent(event.code, event.content, event.sender);
    }
    // Whoever has left said why before.
    if (hasChanged && state == State::InRoom) guest.OnPlayersChanged();
    if (hasChanged && state == State::Ready) guest.OnRoomsChanged();
}

void LocalRoomNetwork::TakeAnswer(const Letter& letter, bool isIn) {
    state = isIn ? State::InRoom : State::Ready;
    if (!isIn) {
        room.clear();
        // A letter with a callback asked to enter and was turned away; without one the player was
        // inside and has been put out.
        letter.then ? guest.OnRefusedRoom() : guest.OnLeftRoom();
    } else if (letter.then) {
        // A new entry goes from -1 to 0, while someone who comes back keeps his number, say 7.
        lastHeard = std::max(lastHeard, 0);
        (guest.*letter.then)();
    }
}

void LocalRoomNetwork::Fail() {
    // Disconnect overwrites the state, which decides whom to tell. If it was already Disconnected,
    // only leftover letters failed and the guest hears nothing.
    const State before = state;
    Disconnect();
    if (before == State::Connecting) guest.OnFailedToConnect();
    if (before != State::Connecting && before != State::Disconnected) guest.OnConnectionFail();
}

}  // namespace Quorvane
