// Gives a drawn level its moves, seed and stars, from how people fare with it.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "Course.h"
#include "Measuring.h"

// Actions that win a level with all stars, in the order of SUPPORTED_LANGUAGES.
using Wins = std::array<std::string, languageCount>;

struct TunedLevel {
    LevelTemplate level;
    DrawnLevel drawn;  // with other numbers in its goals and colours where these could not stay
    Games games;
    Measured measured;
    Wins wins;
};

// The fairest that can be found; FindBrokenRules tells whether it is good. Nothing where the level can't be won. Moves
// and goals hold on any seed; the present level stays where it serves them, and so do its recorded games.
std::optional<TunedLevel> Tune(const DrawnLevel& drawn, const LevelTemplate* present, const Wins& recorded);

// Measures the stars anew. Recorded games that still win all of them stay; for the others good players look for new
// ones, and gold is lowered to what they reach. Nothing where they can't win.
std::optional<Wins> Prove(LevelTemplate& level, const Wins& recorded);
