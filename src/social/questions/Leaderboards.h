// Which leaderboards there are, and what one player has reached. The game shows friends side by side instead
// (LoadScores.h): these are for the developers' tools.
#pragma once

#include "social/questions/LoadScores.h"

struct ScoreType {
    int id = -1;
    std::string name = {};
};
struct Leaderboard {
    int id = -1;
    std::string name = {};
    std::string description = {};
    ScoreType scoreType = {};
    bool requiresReplayData = false;
    bool isClosed = false;
};
Question<std::vector<Leaderboard>> LoadLeaderboards();

Question<User> LoadUser(const std::string& userId);
Question<Score> LoadScore(const std::string& userId, const std::string& leaderboard);
