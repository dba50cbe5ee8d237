// Everybody who plays on this desk: what the game server knows of them, and what the social network does. All games
// that ask this server share it, so two of them see each other.
#pragma once

#include <chrono>
#include <ctime>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// An account at the social network.
struct Person {
    std::string id;
    std::string name;
    std::string email = {};
    std::vector<std::string> friends = {};
};

// From friend to friend: a heart, a ticket, an invitation.
struct FriendRequest {
    std::string id;
    std::string from;
    std::string to;
    std::string message;
    std::string data;
    std::string created = {};
};

// Made in the network's own pages. It is pending until the game has told that its goods are safe.
struct Payment {
    std::string id;
    std::string person;
    std::string productUrl;
    bool isPaid = false;
    int quantity = 1;
};

// Coins that the game has been told of. They are told again until it shows that it has them.
struct SentGift {
    std::string id = {};
    int coins = 0;
};

// A player at the game server.
struct Player {
    static constexpr int ENDLESS = -99999;  // the board of the endless mode

    std::string id;
    std::string facebookId = {};  // empty: a guest
    std::string name = {};
    std::string email = {};
    std::string language = {};
    std::string crmId = {};
    std::map<int, int> scores = {};  // the best by node of the map
    int gift = 0;                    // coins that wait for the next registration
    SentGift sentGift = {};
    std::string league = {};
    long long leaguePeriod = 0;
    int leagueLetters = 0;
    std::chrono::system_clock::time_point installed = std::chrono::system_clock::now();
    std::chrono::steady_clock::time_point seen = {};

    int LastNode() const { return scores.empty() ? -1 : scores.rbegin()->first; }
};

// Somebody's score that others are to beat.
struct ScoreChallenge {
    int id = 0;
    std::string gameData;
    std::vector<std::string> players;  // who set it, then those who were asked
    std::map<std::string, int> scores = {};
};

// To a match.
struct MatchInvite {
    std::string id;
    std::string from;
    std::string to;
    std::string data;
};

class DeskWorld {
  public:
    DeskWorld();  // with the people of people.json

    // ---- the game server's side

    struct Registration {
        std::string id;
        bool isNewFacebookUser = false;
        SentGift gift = {};
    };
    // Whoever logs in has one player on all devices. A device without a login goes on as whoever played on it last.
    Registration Register(const std::string& device, const std::string& token);

    std::optional<Player> FindPlayer(std::string_view id) const;
    std::vector<Player> Players() const;
    template <class Change>
    bool ChangePlayer(std::string_view id, const Change& change) {
        const std::scoped_lock lock(mutex);
        const auto player = players.find(id);
        if (player == players.end()) return false;
        change(player->second);
        return true;
    }
    // Only the best is kept.
    bool TakeScore(std::string_view player, int board, int score);
    void DeletePlayer(std::string_view id);
    // Nobody plays them: they are there to make the server slow. How many are new; there are never more than this.
    static constexpr int mostLoadTestUsers = 100'000;
    int AddLoadTestUsers(int first, int count);
    void SetSampleScore(int user, int score);
    std::map<int, int> SampleScores() const;  // by user
    std::vector<Player> PlayersOf(const std::vector<std::string>& facebookIds) const;
    static bool IsOnline(const Player& player);

    // ---- the social network's side

    std::vector<Person> People() const;
    std::optional<Person> FindPerson(std::string_view id) const;
    void SetFriends(std::string_view person, std::vector<std::string> friends);
    std::string LogIn(const std::string& person);  // the token of the new session; empty for strangers
    std::optional<Person> OwnerOf(std::string_view token) const;
    bool Plays(std::string_view person) const;

    std::string Send(FriendRequest request);
    std::vector<FriendRequest> RequestsTo(std::string_view person) const;
    bool DeleteRequest(std::string_view id, std::string_view person);  // false where it isn't theirs

    std::string CreatePayment(const std::string& person, const std::string& productUrl);  // its id
    std::optional<Payment> TakePayment(std::string_view id, std::string_view person,
                                       int quantity = 1);  // the money changes hands
    std::vector<Payment> PendingPayments(std::string_view person) const;
    bool FinishPayment(std::string_view id, std::string_view person);

    // ---- between players: only pages touch these, and they answer one at a time

    std::vector<ScoreChallenge> challenges;
    std::vector<MatchInvite> invites;

    // ---- what shall hold at the game server

    struct Release {
        std::string version = "26";
        bool isForced = false;
        std::string whatsNew = {};
    };
    Release newest;
    std::function<std::chrono::sys_seconds()> now;  // by which leagues end
    std::string key;  // that the game signs with: the one of its settings, unless a test has another
    // They let anybody who has the key give and take away.
    bool allowsDeveloperScripts = false;

  private:
    Player& Add();

    mutable std::mutex mutex;
    std::map<std::string, Player, std::less<>> players;
    std::map<std::string, std::string, std::less<>> lastPlayerOn;  // by device
    std::map<int, int> sampleScores;
    std::vector<Person> people;
    std::map<std::string, std::string, std::less<>> sessions;  // people by token
    std::vector<FriendRequest> requests;
    std::vector<Payment> payments;
    int lastPayment = 0;
    int lastPlayer = 0;
    long long lastRequest = std::time(nullptr);  // no letter ever has the number of an earlier one
};
