#include "Tuning.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "Player.h"
#include "board/WrittenGame.h"

namespace {

constexpr std::string_view measuredLanguages[] = {"Arabic", "English"};
constexpr std::string_view otherLanguages[] = {"French", "Italian", "German", "Spanish", "Portuguese"};
constexpr int fewestMoves = 12;
constexpr int mostMoves = 42;
constexpr int distanceOfSeeds = 1000;

template <class Value>
Value Percentile(std::vector<Value> values, double share) {
    std::ranges::sort(values);
    return values[std::min(values.size() - 1, static_cast<size_t>(share * static_cast<double>(values.size())))];
}

int RoundToHundreds(double score) { return std::max(1, static_cast<int>(std::lround(score / 100))) * 100; }

// --- Moves

struct Length {
    int moves = 0;
    double gap = 1;  // from the wanted rate, in the language where it is widest
};

// On other seeds than the level's own.
std::array<double, std::size(measuredLanguages)> FindWinRates(LevelTemplate level, int moves, int seeds) {
    level.numOfMoves = static_cast<uint8_t>(moves);
    std::array<double, std::size(measuredLanguages)> rates{};
    for (size_t language = 0; language < rates.size(); ++language) {
        for (int i = 0; i < seeds; ++i) {
            level.seed = distanceOfSeeds + i;
            rates[language] += PlayLevel(level, measuredLanguages[language], i).won / static_cast<double>(seeds);
        }
    }
    return rates;
}

Length FindLength(const LevelTemplate& level, double winRate, int seeds) {
    int tooFew = fewestMoves - 1;
    int enough = mostMoves + 1;
    double gap = 1;
    while (enough - tooFew > 1) {
        const int moves = (tooFew + enough) / 2;
        const auto rates = FindWinRates(level, moves, seeds);
        if (std::reduce(rates.begin(), rates.end()) / rates.size() < winRate) {
            tooFew = moves;
            continue;
        }
        enough = moves;
        gap = 0;
        for (double rate : rates) gap = std::max(gap, std::abs(rate - winRate));
    }
    return {enough, gap};
}

int MostOf(LevelObjectiveType type) {
    switch (type) {
        case LevelObjectiveType::FindSpecificWord:
            return 1;
        case LevelObjectiveType::ActivateBombTiles:
        case LevelObjectiveType::ActivateGemTiles:
            return 3;
        case LevelObjectiveType::RemoveBringToBottomTiles:
            return 5;
        case LevelObjectiveType::RemoveColouredTiles:
            return 60;
        default:
            return 6;
    }
}

bool ScaleObjectives(LevelTemplate& level, double factor) {
    bool hasChanged = false;
    for (LevelObjective& objective : level.objectives) {
        const int target =
            std::clamp(static_cast<int>(std::lround(objective.targetValue * factor)), 1, MostOf(objective.type));
        hasChanged = hasChanged || target != objective.targetValue;
        objective.targetValue = target;
    }
    return hasChanged;
}

// Asks for less, or for more, until the level is about as long as wanted.
void FitObjectives(LevelTemplate& level, double winRate, int wantedMoves) {
    constexpr int quickLook = 12;
    for (int i = 0; i < 4; ++i) {
        const double factor = static_cast<double>(wantedMoves) / FindLength(level, winRate, quickLook).moves;
        if ((factor > 0.8 && factor < 1.25) || !ScaleObjectives(level, factor)) return;
    }
}

// --- Seed and stars

// A board that begins full of letters leaves little to swap.
bool HasRoomAtStart(const LevelTemplate& level, std::string_view language) {
    constexpr int mostLetters = 12;
    return WrittenGame({.level = &level, .language = language}).level.grid.GetNumOfLettersOnBoard() <= mostLetters;
}

// Everybody meets the same board, and each language its own letters: a seed must be fair to all of them.
// Gives the games won on it in the measured ones; none where no seed is fair.
std::vector<PlayedLevel> FindSeed(LevelTemplate& level, double winRate, double tolerance) {
    constexpr int playersToMeasure = 40;
    constexpr int playersToTry = 16;
    constexpr int seedsToTry = 40;
    for (int i = 0; i < seedsToTry; ++i, level.seed += distanceOfSeeds) {
        std::vector<PlayedLevel> won;
        const auto findWinRate = [&](std::string_view language, int players) {
            int wins = 0;
            for (int player = 0; player < players; ++player) {
                const PlayedLevel game = PlayLevel(level, language, player);
                if (!game.won) continue;
                won.push_back(game);
                ++wins;
            }
            return static_cast<double>(wins) / players;
        };
        const auto isFair = [&](std::string_view language) {
            return HasRoomAtStart(level, language) &&
                   std::abs(findWinRate(language, playersToMeasure) - winRate) <= tolerance;
        };
        if (!std::ranges::all_of(measuredLanguages, isFair)) continue;
        const std::vector<PlayedLevel> measured = won;
        const auto isPossible = [&](std::string_view language) {
            return findWinRate(language, playersToTry) >= winRate / 2;
        };
        if (std::ranges::all_of(otherLanguages, isPossible)) return measured;
    }
    return {};
}

void SetStars(LevelTemplate& level, const std::vector<PlayedLevel>& won) {
    std::vector<int> whenMet, atTheEnd;
    for (const PlayedLevel& game : won) {
        whenMet.push_back(game.scoreBeforeBonus);
        atTheEnd.push_back(game.score);
    }
    level.bronzeThreshold = RoundToHundreds(0.4 * Percentile(whenMet, 0.5));
    level.silverThreshold = std::max(RoundToHundreds(Percentile(atTheEnd, 0.5)), level.bronzeThreshold + 100);
    level.goldThreshold = std::max(RoundToHundreds(Percentile(atTheEnd, 0.75)), level.silverThreshold + 100);
}

}  // namespace

std::optional<Wins> FindWins(LevelTemplate& level) {
    constexpr int players = 20;
    const double reachIt = level.hardLevelStatus ? 0.15 : 0.25;
    Wins wins;
    std::array<std::vector<PlayedLevel>, languageCount> games;
    for (size_t i = 0; i < languageCount; ++i) {
        std::vector<int> scores;
        for (int player = 0; player < players; ++player) {
            games[i].push_back(PlayLevel(level, GameConstants::SUPPORTED_LANGUAGES[i], player, Skill::Good));
            scores.push_back(games[i].back().won ? games[i].back().score : 0);
        }
        const int reached = Percentile(scores, 1 - reachIt) / 100 * 100;
        level.goldThreshold = std::min(level.goldThreshold, reached);
    }
    level.silverThreshold = std::min(level.silverThreshold, RoundToHundreds(0.9 * level.goldThreshold));
    if (level.silverThreshold <= level.bronzeThreshold) return {};
    for (size_t i = 0; i < languageCount; ++i) {
        wins[i] =
            std::ranges::max(games[i], {}, [](const PlayedLevel& game) { return game.won ? game.score : 0; }).actions;
    }
    return wins;
}

std::optional<Wins> Tune(LevelTemplate& level, double winRate, int wantedMoves, double tolerance) {
    level.bronzeThreshold = 1;
    if (wantedMoves > 0) FitObjectives(level, winRate, wantedMoves);
    constexpr int thoroughLook = 50;
    const Length length = FindLength(level, winRate, thoroughLook);
    if (length.gap > tolerance) return {};
    level.numOfMoves = static_cast<uint8_t>(length.moves);

    const std::vector<PlayedLevel> won = FindSeed(level, winRate, tolerance + 0.05);
    if (won.empty()) return {};
    SetStars(level, won);
    return FindWins(level);
}

double MeasureWinRate(const LevelTemplate& level, std::string_view language, int games, Seeds seeds) {
    constexpr int firstOtherPlayer = 5000;
    LevelTemplate other = level;
    int won = 0;
    for (int i = 0; i < games; ++i) {
        if (seeds == Seeds::Others) other.seed = 7 * distanceOfSeeds * distanceOfSeeds + i;
        won += PlayLevel(other, language, firstOtherPlayer + i).won;
    }
    return static_cast<double>(won) / games;
}
