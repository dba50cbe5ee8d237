// Somebody sets a score, and others try to beat it. No screen of the game asks for it yet, only the developers' tools.
#pragma once

#include "social/questions/LoadScores.h"

struct Challenge {
    int id = -1;
    User user = {};             // who set it
    std::string gameData = {};  // what is to be played, for the game alone to read
    bool isOpen = false;
};
struct ChallengeResult {
    Challenge challenge;
    std::vector<Score> scores;
};

// Its number.
Question<int> RegisterChallenge(const std::string& userId, int score, const std::string& gameData);
Question<int> RegisterChallengeParticipants(const std::vector<User>& users, int challengeId);
Question<int> ReportChallengeScore(const std::string& userId, int challengeId, int score);

Question<Challenge> LoadChallenge(int challengeId);
// Of those that the player has to do with.
Question<std::vector<ChallengeResult>> LoadChallengeResults(const std::string& userId, int limit);
