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
    std::vector<DrawnGoal> goals;  // as drawn, but for their numbers where these could not stay
    Measured measured;
    Wins wins;
};

// The fairest that can be found; FindBrokenRules tells whether it is good. Nothing where the level can't be won. The
// seed and the moves of the present level stay where they serve the drawing well.
std::optional<TunedLevel> Tune(const DrawnLevel& drawn, const LevelTemplate* present);

// One star for winning, three for one good win in four, two halfway between, in every language. Then good players look
// for all of them; gold is lowered to what they reach. Nothing where they can't win.
std::optional<Wins> Prove(LevelTemplate& level);
