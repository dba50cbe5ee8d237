// What happened in one level, for its result, the live events and the analytics.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "board/StatType.h"

struct LevelStatistics {
    std::array<int, static_cast<size_t>(StatType::SpecialLetter_7) + 1> scoringCalls{};  // by StatType
    int matchesFound = 0;
    int lettersSpawned = 0;
    int reshuffles = 0;
    int goldenLettersEarned = 0;
    int crewEventLettersEarned = 0;
    std::vector<std::string> wordsSpelled;
    std::vector<int> wordsSpelledScores;
    std::vector<std::string> wordsSpelledIncorrectly;

    int GetStatsFor(StatType type) const { return scoringCalls[static_cast<size_t>(type)]; }
};
