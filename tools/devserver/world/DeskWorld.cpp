/*
 * Holds the desk's people, players, sessions, requests and payments in memory, behind one mutex.
 * The constructor fills in people and their players. After that, LogIn gives out tokens, and
 * Register uses token and device to find or make the player. Public methods lock for themselves
 * and return copies, so results stay valid afterwards. The mutex isn't recursive: a method that
 * holds it must not call another that locks, which decides the order of steps in several places.
 */
#include "tools/devserver/world/DeskWorld.h"

#include <algorithm>
#include <iterator>
#include <nlohmann/json.hpp>

#include "engine/base/Guid.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "engine/storage/Files.h"
#include "tools/devserver/desk/RelativeDates.h"

DeskWorld::DeskWorld() {
    now = [] { return std::chrono::floor<std::chrono::seconds>(DeskTime::Now()); };
    // A missing file is read as an empty object, because value() throws on anything else. The key
    // is then empty, and below, the desk starts without people.
    const Json settings = ReadJson(Files::Read("assets/settings/servers.json").value_or("{}"));
    key = settings.value("gameServerKey", "");
    const Json file = ReadJson(Files::Read("tools/devserver/world/people.json").value_or("{}"));
    for (const Json& one : file.value("people", Json::array())) {
        const std::string name = one.value("name", "");
        // The id comes from the place in the file: the first is 1001, the second 1002. Reordering
        // the file gives people other ids, and with them other pictures.
        Person& person = people.emplace_back(Person{Text(1001 + people.size()), name});
        person.email = person.id + "@example.com";
        const int level = one.value("level", 0);
        // People without a level get an account but no player, so they count as friends who can
        // still be invited.
        if (level == 0) continue;
        Player& player = Add();
        player.facebookId = person.id;
        player.name = name;
        player.language = one.value("language", "Arabic");
        // Scores look mixed but are the same at every start, between 1000 and 3960. Level 3 gives
        // nodes 0 to 2 the scores 2110, 1370 and 3960.
        for (int node = 0; node < level; ++node) player.scores[node] = 1000 + 370 * ((node * 7 + level) % 9);
    }
    // Everybody is a friend of everybody else. This needs a loop of its own, since all the people
    // have to exist first.
    for (Person& person : people) {
        for (const Person& other : people) {
            if (other.id != person.id) person.friends.push_back(other.id);
        }
    }
}

// Doesn't lock: Register calls it with the mutex held, and the constructor before anybody else
// can. The reference stays valid when more players are added, as a map doesn't move its entries.
Player& DeskWorld::Add() {
    const std::string id = Text(++lastPlayer);
    return players[id] = Player{.id = id};
}

DeskWorld::Registration DeskWorld::Register(const std::string& device, const std::string& token) {
    const std::scoped_lock lock(mutex);
    const auto session = sessions.find(token);
    const std::string person = session == sessions.end() ? "" : session->second;
    const auto onDevice = lastPlayerOn.find(device);
    // The player is sure to exist, because DeletePlayer also removes the devices that point to
    // him.
    Player* player = onDevice == lastPlayerOn.end() ? nullptr : &players[onDevice->second];
    bool isNew = false;
    // Someone is logged in, and the device's last player isn't his. If he has a player already,
    // the device changes to that one, and a guest's progress stays with the guest. If not, a guest
    // on this device becomes his: guest 5 keeps id and scores and gets the person's id. A player
    // who belongs to another person is never taken over; a new one is made.
    if (!person.empty() && (!player || player->facebookId != person)) {
        const auto known =
            std::ranges::find_if(players, [&person](const auto& one) { return one.second.facebookId == person; });
        isNew = known == players.end();
        if (!isNew) player = &known->second;
        if (isNew && (!player || !player->facebookId.empty())) player = &Add();  // else the guest gets a name
        player->facebookId = person;
    }
    if (!player) player = &Add();
    // Without a device id nothing is remembered, so each such registration without a login makes a
    // new player.
    if (!device.empty()) lastPlayerOn[device] = player->id;
    player->seen = std::chrono::steady_clock::now();
    // New coins are sent only when no earlier gift is open. If 50 were sent and 20 come in, the
    // next registration repeats the 50 under the same id, and the 20 wait until sentGift.coins is
    // 0 again.
    if (player->sentGift.coins == 0) player->sentGift = {NewGuid(), std::exchange(player->gift, 0)};
    return {player->id, isNew, player->sentGift};
}

std::optional<Player> DeskWorld::FindPlayer(std::string_view id) const {
    const std::scoped_lock lock(mutex);
    const auto player = players.find(id);
    return player == players.end() ? std::nullopt : std::optional(player->second);
}

std::vector<Player> DeskWorld::Players() const {
    const std::scoped_lock lock(mutex);
    std::vector<Player> all;
    for (const auto& [id, player] : players) all.push_back(player);
    return all;
}

bool DeskWorld::TakeScore(std::string_view player, int board, int score) {
    return ChangePlayer(player, [&](Player& one) {
        // try_emplace leaves an existing score alone, and max then decides: 1200 after 1500
        // changes nothing. The result is false only for an unknown player, not for a lower score.
        const auto [best, isFirst] = one.scores.try_emplace(board, score);
        best->second = std::max(best->second, score);
    });
}

void DeskWorld::DeletePlayer(std::string_view id) {
    const std::scoped_lock lock(mutex);
    std::erase_if(players, [id](const auto& one) { return one.first == id; });
    std::erase_if(lastPlayerOn, [id](const auto& one) { return one.second == id; });
}

int DeskWorld::AddLoadTestUsers(int first, int count) {
    const std::scoped_lock lock(mutex);
    first = std::clamp(first, 0, mostLoadTestUsers);
    // Count is limited to what is left above first, so the sum can't overflow: 99,990 and 50 make
    // 10 users.
    const int end = first + std::clamp(count, 0, mostLoadTestUsers - first);
    int made = 0;
    for (int i = first; i < end; ++i) {
        const std::string id = Text("load", i);
        // Existing users stay as they are and aren't counted: 0 and 10, then 5 and 10, return 10
        // and then 5.
        made += players.try_emplace(id, Player{.id = id, .name = "Load test"}).second ? 1 : 0;
    }
    return made;
}

void DeskWorld::SetSampleScore(int user, int score) {
    const std::scoped_lock lock(mutex);
    sampleScores[user] = score;
}

std::map<int, int> DeskWorld::SampleScores() const {
    const std::scoped_lock lock(mutex);
    return sampleScores;
}

std::vector<Player> DeskWorld::PlayersOf(const std::vector<std::string>& facebookIds) const {
    std::vector<Player> found;
    // Players() locks, so this method must not.
    for (const Player& player : Players()) {
        const bool isAsked = std::ranges::find(facebookIds, player.facebookId) != facebookIds.end();
        // Guests have an empty id and would all match if an empty one were asked for.
        if (isAsked && !player.facebookId.empty()) found.push_back(player);
    }
    return found;
}

// Games ask about their friends every ten seconds.
bool DeskWorld::IsOnline(const Player& player) {
    // An unset time is tested by itself, since the steady clock may have started less than 25
    // seconds ago. The limit forgives one missed question: the next comes after 20 seconds.
    return player.seen != std::chrono::steady_clock::time_point() &&
           std::chrono::steady_clock::now() - player.seen < std::chrono::seconds(25);
}

std::vector<Person> DeskWorld::People() const {
    const std::scoped_lock lock(mutex);
    return people;
}

std::optional<Person> DeskWorld::FindPerson(std::string_view id) const {
    const std::scoped_lock lock(mutex);
    const auto person = std::ranges::find(people, id, &Person::id);
    return person == people.end() ? std::nullopt : std::optional(*person);
}

void DeskWorld::SetFriends(std::string_view person, std::vector<std::string> friends) {
    const std::scoped_lock lock(mutex);
    for (Person& one : people) {
        // Changes one side only; the friends' own lists stay as they were.
        if (one.id == person) one.friends = friends;
    }
}

std::string DeskWorld::LogIn(const std::string& person) {
    // Has to come before the lock, which FindPerson takes itself. Each login adds a session, and
    // earlier tokens stay valid.
    if (!FindPerson(person)) return {};
    const std::scoped_lock lock(mutex);
    const std::string token = NewGuidWithHyphens();
    sessions[token] = person;
    return token;
}

std::optional<Person> DeskWorld::OwnerOf(std::string_view token) const {
    std::string id;
    {
        // The inner block gives the mutex back before FindPerson takes it again.
        const std::scoped_lock lock(mutex);
        const auto session = sessions.find(token);
        if (session == sessions.end()) return {};
        id = session->second;
    }
    return FindPerson(id);
}

bool DeskWorld::Plays(std::string_view person) const { return !PlayersOf({std::string(person)}).empty(); }

std::string DeskWorld::Send(FriendRequest request) {
    const std::scoped_lock lock(mutex);
    // Whatever id the caller filled in is replaced.
    request.id = Text("r", ++lastRequest);
    request.created = DateText(DeskTime::Read().now);
    return requests.emplace_back(std::move(request)).id;
}

std::vector<FriendRequest> DeskWorld::RequestsTo(std::string_view person) const {
    const std::scoped_lock lock(mutex);
    std::vector<FriendRequest> found = requests;
    std::erase_if(found, [person](const FriendRequest& one) { return one.to != person; });
    return found;
}

bool DeskWorld::DeleteRequest(std::string_view id, std::string_view person) {
    const std::scoped_lock lock(mutex);
    return std::erase_if(requests, [&](const FriendRequest& one) { return one.id == id && one.to == person; }) > 0;
}

// ---- payments

std::string DeskWorld::CreatePayment(const std::string& person, const std::string& productUrl) {
    const std::scoped_lock lock(mutex);
    payments.push_back({.id = Text("payment", ++lastPayment), .person = person, .productUrl = productUrl});
    return payments.back().id;
}

std::optional<Payment> DeskWorld::TakePayment(std::string_view id, std::string_view person, int quantity) {
    const std::scoped_lock lock(mutex);
    const auto payment = std::ranges::find(payments, id, &Payment::id);
    // Somebody else's payment is treated like one that doesn't exist.
    if (payment == payments.end() || payment->person != person) return {};
    payment->isPaid = true;
    payment->quantity = quantity;
    return *payment;
}

std::vector<Payment> DeskWorld::PendingPayments(std::string_view person) const {
    const std::scoped_lock lock(mutex);
    std::vector<Payment> pending;
    // Payments that were created but not paid are left out. Paid ones are listed at each call
    // until FinishPayment removes them.
    std::ranges::copy_if(payments, std::back_inserter(pending),
                         [&](const Payment& one) { return one.isPaid && one.person == person; });
    return pending;
}

bool DeskWorld::FinishPayment(std::string_view id, std::string_view person) {
    const std::scoped_lock lock(mutex);
    // True only the first time, as the payment is gone afterwards.
    return std::erase_if(payments, [&](const Payment& one) { return one.id == id && one.person == person; }) > 0;
}
