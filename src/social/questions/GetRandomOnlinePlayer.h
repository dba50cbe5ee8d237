// Somebody who plays right now, for a match.
#pragma once

#include "social/questions/Scripts.h"

struct OnlinePlayer {
    std::string id;
    std::string facebookId = {};  // empty: a guest
    int level = 0;
};
// Without a leaderboard it may be anybody.
Question<OnlinePlayer> GetRandomOnlinePlayer(const std::string& userId, std::optional<int> leaderboard = {});
