// What the game does next towards its servers. Connection, logins and answers come in any order: each only changes one
// of these facts, and the next step follows from all of them. So every order ends in the same place.
#pragma once

#include <optional>
#include <set>
#include <string>

enum class OnlineStep {
    Wait,          // for the connection, the social network's library, or somebody who is logging in
    LogInAgain,    // whoever was logged in in the last run, and has been forgotten by the network
    Register,      // the game server doesn't know yet who plays
    UploadScores,  // those that it hasn't taken
    MeetFriends,   // of whoever is logged in
    AskForMap,     // how far everybody has come
    Done
};

struct OnlineFacts {
    bool isOnline = false;
    bool isNetworkReady = false;
    bool isLoggingIn = false;
    bool wasLoggedIn = false;                    // and wants to be again
    std::string user = {};                       // at the social network; empty: a guest
    std::optional<std::string> registered = {};  // for whom the game server has answered in this run
    bool isReporting = false;                    // a score, right now
    bool hasWaitingScores = false;
    bool hasMetFriends = false;
    bool isMapAwaited = false;
    std::set<OnlineStep> failed = {};  // since the last reason to try again
};

inline OnlineStep NextOnlineStep(const OnlineFacts& facts) {
    using enum OnlineStep;
    const auto mayTry = [&facts](OnlineStep step) { return !facts.failed.contains(step); };
    if (!facts.isOnline || !facts.isNetworkReady || facts.isLoggingIn) return Wait;
    if (facts.user.empty() && facts.wasLoggedIn && mayTry(LogInAgain)) return LogInAgain;
    if (facts.registered != facts.user) return mayTry(Register) ? Register : Wait;
    if (facts.isReporting) return Wait;
    if (facts.hasWaitingScores && mayTry(UploadScores)) return UploadScores;
    if (!facts.user.empty() && !facts.hasMetFriends && mayTry(MeetFriends)) return MeetFriends;
    if (facts.isMapAwaited) return AskForMap;
    return Done;
}
