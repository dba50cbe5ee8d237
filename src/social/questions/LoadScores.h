// What friends have reached on a leaderboard: the best, and those around the player, in the order in which to show
// them.
#pragma once

#include "social/questions/Scripts.h"

struct User {
    std::string id;  // at the social network
    std::string name;
    std::string surname;
};
struct Score {
    User user;
    int score = -1;
    int rank = -1;
};
Question<std::vector<Score>> LoadScores(const std::string& facebookId, const std::string& friendIds, int leaderboard,
                                        int topRanks = 10, int ranksAbove = 3, int ranksBelow = 3);
