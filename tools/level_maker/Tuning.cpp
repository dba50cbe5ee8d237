#include "Tuning.h"

#include <algorithm>
#include <cmath>

#include "CasualPlayer.h"

namespace {

constexpr std::string_view measuredLanguages[] = {"Arabic", "English"};
constexpr int seedsInEach = 20;
constexpr int plenty = 70;  // moves; who needs more has lost
constexpr int fewestMoves = 16;
constexpr int mostMoves = 45;

constexpr int playersOnOneSeed = 6;
constexpr int seedsToTry = 30;
constexpr int distanceOfSeeds = 1000;
constexpr int firstOtherPlayer = 5000;

template <class Value>
Value Percentile(std::vector<Value> values, double share) {
    std::ranges::sort(values);
    return values[std::min(values.size() - 1, static_cast<size_t>(share * static_cast<double>(values.size())))];
}

int RoundToHundreds(double score) { return std::max(1, static_cast<int>(std::lround(score / 100))) * 100; }

// What that share of the players needs over many seeds, and one to spare.
int FindMoves(LevelTemplate level, double winRate) {
    level.bronzeThreshold = 1;
    level.numOfMoves = plenty;
    std::vector<int> needed;
    for (std::string_view language : measuredLanguages) {
        for (int i = 0; i < seedsInEach; ++i) {
            level.seed = distanceOfSeeds + i;
            const PlayedLevel game = PlayCasually(level, language, i);
            needed.push_back(game.won ? game.movesDone : plenty);
        }
    }
    return Percentile(needed, winRate) + 1;
}

LevelTemplate WithTargets(LevelTemplate level, double factor) {
    for (LevelObjective& objective : level.objectives) {
        objective.targetValue = std::max(1, static_cast<int>(std::lround(objective.targetValue * factor)));
    }
    return level;
}

// Asks for less, or for more, until the level has a fair length. Gives its moves.
int FitObjectives(LevelTemplate& level, double winRate) {
    int moves = FindMoves(level, winRate);
    for (int i = 0; i < 2 && moves > mostMoves; ++i) {
        level = WithTargets(level, 0.7);
        moves = FindMoves(level, winRate);
    }
    for (int i = 0; i < 3 && moves < fewestMoves; ++i) {
        const LevelTemplate longer = WithTargets(level, 1.6);
        const int movesOfLonger = FindMoves(longer, winRate);
        if (movesOfLonger > mostMoves) break;
        level = longer;
        moves = movesOfLonger;
    }
    return moves;
}

// Everybody meets the same board, and each language its own letters: a seed must be kind to all of them.
// Gives the games won on it; none where no seed is.
std::vector<PlayedLevel> FindSeed(LevelTemplate& level, double winRate) {
    const int winsNeeded = std::max(2, static_cast<int>(std::lround(winRate * playersOnOneSeed)) - 1);
    for (int i = 0; i < seedsToTry; ++i, level.seed += distanceOfSeeds) {
        std::vector<PlayedLevel> won;
        const bool isKind = std::ranges::all_of(GameConstants::SUPPORTED_LANGUAGES, [&](std::string_view language) {
            int wins = 0;
            for (int player = 0; player < playersOnOneSeed; ++player) {
                const PlayedLevel game = PlayCasually(level, language, player);
                if (game.won) won.push_back(game);
                wins += game.won;
            }
            return wins >= winsNeeded;
        });
        if (isKind) return won;
    }
    return {};
}

}  // namespace

bool Tune(LevelTemplate& level, double winRate) {
    const int moves = FitObjectives(level, winRate);
    if (moves > mostMoves) return false;
    level.numOfMoves = static_cast<uint8_t>(std::max(moves, fewestMoves));

    level.bronzeThreshold = 1;
    const std::vector<PlayedLevel> won = FindSeed(level, winRate);
    if (won.empty()) return false;
    std::vector<int> whenMet, atTheEnd;
    for (const PlayedLevel& game : won) {
        whenMet.push_back(game.scoreBeforeBonus);
        atTheEnd.push_back(game.score);
    }
    level.bronzeThreshold = RoundToHundreds(0.4 * Percentile(whenMet, 0.5));
    level.silverThreshold = std::max(RoundToHundreds(Percentile(atTheEnd, 0.5)), level.bronzeThreshold + 100);
    level.goldThreshold = std::max(RoundToHundreds(Percentile(atTheEnd, 0.75)), level.silverThreshold + 100);
    return true;
}

double MeasureWinRate(const LevelTemplate& level, std::string_view language, int games) {
    int won = 0;
    for (int i = 0; i < games; ++i) won += PlayCasually(level, language, firstOtherPlayer + i).won;
    return static_cast<double>(won) / games;
}
