// How casual players of each language fare with a level on its own seed.
#pragma once

#include <algorithm>
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "Course.h"
#include "Player.h"
#include "levels/LevelTemplate.h"

inline constexpr auto& languages = GameConstants::SUPPORTED_LANGUAGES;
inline constexpr size_t languageCount = languages.size();

// So many of each language, from this number on.
struct Crowd {
    int first = 0;
    int size = 0;
};
inline constexpr Crowd judges{1'000'000, 400};  // of the report: tuning never meets them
inline constexpr Crowd tasters{5000, 1000};     // of what tuning has chosen

inline constexpr double earliestTypicalWin = 0.6;  // as a share of the moves

struct Measured {
    std::array<double, languageCount> wins{};   // shares of the games
    std::array<double, languageCount> golds{};  // of the wins, as silvers
    std::array<double, languageCount> silvers{};
    double moves = 0;             // a mean of the languages
    double typicalWin = 0;        // the move at which the middle one wins, as a share of all moves
    double movesLeft = 0;         // then
    double lostByClumsiness = 0;  // of the wins, by those who begin with two swaps at random

    double MeanWins() const;
    double Spread() const;  // between the luckiest and the unluckiest language
};

// Of each language, all that these players do.
using Games = std::array<std::vector<PlayedLevel>, languageCount>;
Games PlayAll(const LevelTemplate& level, Crowd players);

Measured Measure(const LevelTemplate& level, const Games& games);

template <class Value>
Value Percentile(std::vector<Value> values, double share) {
    std::ranges::sort(values);
    return values[std::min(values.size() - 1, static_cast<size_t>(share * static_cast<double>(values.size())))];
}

// A board begins without a match, a special tile that nobody gave, a letter that was not drawn, or a point.
bool BeginsQuietly(const LevelTemplate& level);

// The rules that a level of this drawing breaks, each in a few words. Who tunes takes them more strictly: others will
// judge.
std::vector<std::string> FindBrokenRules(const DrawnLevel& drawn, const LevelTemplate& level, const Measured& measured,
                                         double tolerance = 1);
