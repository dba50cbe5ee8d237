// Gives a designed level its moves, seed and thresholds from how people fare with it.
#pragma once

#include <array>
#include <optional>
#include <string>

#include "levels/LevelTemplate.h"

inline constexpr size_t languageCount = GameConstants::SUPPORTED_LANGUAGES.size();

// Actions that win a level with all stars on its own seed, in the order of SUPPORTED_LANGUAGES.
using Wins = std::array<std::string, languageCount>;

// Nothing where the level is no good: too hard or too easy for what is wanted, or unfair to a language.
// A larger tolerance accepts more. Without wanted moves the objectives stay as they are.
std::optional<Wins> Tune(LevelTemplate& level, double winRate, int wantedMoves, double tolerance);

// All islands open their chests for all stars alone: gold is lowered to what good players reach in every language.
// Nothing where they hardly win.
std::optional<Wins> FindWins(LevelTemplate& level);

// On the seed that everybody meets, or each player on another one. Nobody of them had a part in the tuning.
enum class Seeds { Own, Others };
double MeasureWinRate(const LevelTemplate& level, std::string_view language, int games, Seeds seeds);
