/*
 * Keeps rooms in memory and answers each request in three steps: do what the path asks, update who
 * is present, then tell the asker the state. The order matters, because the second step removes
 * empty rooms and the third reads the first guest of every room. Guests and kept or passing events
 * live in their room, while one revision counts changes of rooms and guests for all of them.
 * Events don't raise it: they count as news by being in the answer. An answer without news is
 * delayed, so games can ask again at once without flooding the server.
 */
#include "tools/devserver/rooms/Rooms.h"

#include <algorithm>
#include <memory>
#include <nlohmann/json.hpp>

#include "engine/base/Json.h"
#include "engine/base/Text.h"

namespace {

using Time = std::chrono::steady_clock::time_point;

struct Guest {
    std::string id;
    Json properties;
    Time seen = {};
    bool isHere = true;
    // The room's last event number when this guest began; up to there he is told just the events
    // that are kept.
    int cameAfter = 0;   // this event
    int lastRaised = 0;  // by the sender's own count: what comes twice counts once
};

struct Event {
    int number;
    int code;
    std::string content;
    std::string sender;
    bool isKept;
};

struct Room {
    std::size_t places = 2;
    std::vector<Guest> guests = {};  // the host first
    std::vector<Event> events = {};

    // The pointer goes into the vector, so adding or removing a guest can invalidate it. Null if
    // nobody has this id.
    Guest* Find(const std::string& id) {
        const auto guest = std::ranges::find(guests, id, &Guest::id);
        return guest == guests.end() ? nullptr : &*guest;
    }
    // Numbers go on from the last event. This works because events are never erased, not even
    // forgotten ones.
    int LastNumber() const { return events.empty() ? 0 : events.back().number; }
};

Json Describe(const Guest& guest) {
    return {{"id", guest.id}, {"properties", guest.properties}, {"isHere", guest.isHere}};
}

class Rooms {
  public:
    explicit Rooms(RoomPatience ownPatience) : patience(ownPatience) {}

    // A name without a room is no error: the answer then has isIn false and no players, but still
    // lists the open rooms.
    DevReply Answer(const DevRequest& request) {
        const std::string name = request.Field("room");
        const std::string player = request.Field("player");
        if (player.empty()) return {.status = 400, .body = "Who asks?"};
        const std::string note = Do(request, name, player);
        LookWhoIsHere(name, player);
        return Tell(request, name, player, note);
    }

  private:
    std::string Do(const DevRequest& request, const std::string& name, const std::string& player) {
        // Creating a room that exists does nothing, not even enter it; the asker sees from isIn
        // that he has no place. A new one gets 1 to 8 places, so its maker always fits: 0 becomes
        // 1, and 20 becomes 8.
        if (request.path.ends_with("/create") && !rooms.contains(name)) {
            rooms[name].places = static_cast<std::size_t>(std::clamp(request.Number("places", 2), 1, 8));
            return Enter(request, name, player);
        }
        if (request.path.ends_with("/join") && rooms.contains(name)) return Enter(request, name, player);
        if (request.path.ends_with("/leave") && rooms.contains(name)) return Leave(name, player);
        if (request.path.ends_with("/raise") && rooms.contains(name)) return Raise(request, rooms[name], player);
        return {};
    }

    // Whoever comes back goes on where he was, unless his game has begun anew.
    std::string Enter(const DevRequest& request, const std::string& name, const std::string& player) {
        Room& room = rooms[name];
        Guest* guest = room.Find(player);
        // Only newcomers can find the room full. Whoever is in it already may enter again and
        // keeps his place in the order.
        if (!guest && room.guests.size() >= room.places) return "full";
        if (!guest) guest = &room.guests.emplace_back(Guest{.id = player, .properties = Json::object()});
        const Json properties = ReadJson(request.Field("properties"));
        if (properties.is_object()) guest->properties = properties;
        // A negative "heard" marks a game that starts from nothing. If the last event is 7,
        // cameAfter becomes 7: a kept event 3 is still told, a passing event 5 is not, and 8 is
        // told either way. His own count starts again too, or his first events would be taken for
        // repeats.
        if (request.Number("heard") < 0) {
            guest->cameAfter = room.LastNumber();
            guest->lastRaised = 0;
        }
        ++revision;
        return Text(player, " is in");
    }

    std::string Leave(const std::string& name, const std::string& player) {
        Room& room = rooms[name];
        // If the host leaves, the next guest moves to the front and is the host from then on.
        if (std::erase_if(room.guests, [&](const Guest& one) { return one.id == player; }) == 0) return {};
        if (room.guests.empty()) rooms.erase(name);
        ++revision;
        return Text(player, " has left");
    }

    static std::string Raise(const DevRequest& request, Room& room, const std::string& player) {
        enum Memory { None, Add, Remove };
        Guest* guest = room.Find(player);
        const int number = request.Number("number");
        // A game may send the same event again when it got no answer. After number 4, another 4 or
        // a late 3 is dropped, so counts have to rise and start at 1 or more.
        if (!guest || number <= guest->lastRaised) return {};
        guest->lastRaised = number;
        const Event event{room.LastNumber() + 1, request.Number("code"), request.Field("content"), player,
                          request.Number("memory") == Add};
        if (request.Number("memory") != Remove) {
            room.events.push_back(event);
            return Text(player, " raises ", event.code, ": ", event.content);
        }
        // Forgetting takes the same code, content and sender. The events stay in the list, so
        // guests who were there before still hear them, but later ones don't.
        for (Event& one : room.events) {
            if (one.code == event.code && one.content == event.content && one.sender == player) one.isKept = false;
        }
        return "forgotten";
    }

    // Runs on every request and for all rooms, as nothing else notices silence. With the default
    // patience, a guest silent for 5 seconds is shown as away, and after 60 his place is free.
    void LookWhoIsHere(const std::string& visited, const std::string& player) {
        const Time now = std::chrono::steady_clock::now();
        for (auto& [name, room] : rooms) {
            for (Guest& guest : room.guests) {
                // An unset time means that he has just come in. Otherwise only a request that
                // names this room keeps the asker present in it. This comes before the removal
                // below, so that the asker himself isn't removed.
                if (guest.seen == Time() || (name == visited && guest.id == player)) guest.seen = now;
                const bool isHere = now - guest.seen < patience.away;
                if (std::exchange(guest.isHere, isHere) != isHere) ++revision;
            }
            const auto isGone = [&](const Guest& guest) { return now - guest.seen >= patience.gone; };
            if (std::erase_if(room.guests, isGone) > 0) ++revision;
        }
        std::erase_if(rooms, [](const auto& one) { return one.second.guests.empty(); });
    }

    DevReply Tell(const DevRequest& request, const std::string& name, const std::string& player,
                  const std::string& note) {
        Json open = Json::array();
        for (const auto& [other, room] : rooms) {
            // Rooms without a free place or with an absent host aren't offered. front() needs a
            // guest, which the removal of empty rooms before this call ensures.
            if (room.guests.size() < room.places && room.guests.front().isHere) {
                open.push_back({{"name", other}, {"host", Describe(room.guests.front())}});
            }
        }
        Json players = Json::array();
        Json events = Json::array();
        const auto visited = rooms.find(name);
        const Guest* self = visited == rooms.end() ? nullptr : visited->second.Find(player);
        if (self) {
            for (const Guest& guest : visited->second.guests) players.push_back(Describe(guest));
            for (const Event& event : visited->second.events) {
                // Senders don't get their own events back. An event is told again until the
                // asker's "heard" has reached its number.
                const bool isNew = event.number > request.Number("heard") && event.sender != player;
                if (!isNew || (event.number <= self->cameAfter && !event.isKept)) continue;
                events.push_back({{"number", event.number},
                                  {"code", event.code},
                                  {"content", event.content},
                                  {"sender", event.sender}});
            }
        }
        // Only /news can be made to wait, and only if there are no events and the asker knows the
        // current revision.
        const bool hasNews =
            !events.empty() || revision != request.Number("revision") || !request.path.ends_with("/news");
        return {.type = "application/json",
                .body = JsonText(Json{{"revision", revision},
                                      {"isIn", self != nullptr},
                                      {"rooms", open},
                                      {"players", players},
                                      {"events", events}}),
                .note = note,
                .secondsBefore = hasNews ? 0 : patience.untilNextLook};
    }

    const RoomPatience patience;
    std::map<std::string, Room> rooms;
    int revision = 1;
};

}  // namespace

void AddRoomPages(DevServer& server, RoomPatience patience) {
    // The server's handler holds the rooms, so they live as long as it does.
    const auto rooms = std::make_shared<Rooms>(patience);
    server.Add("/rooms/", [rooms](const DevRequest& request) { return rooms->Answer(request); });
}
