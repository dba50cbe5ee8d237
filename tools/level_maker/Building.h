// Makes a level out of its drawing. Moves, seed and thresholds are left to Tuning.h.
#pragma once

#include "Course.h"
#include "levels/LevelTemplate.h"

LevelTemplate BuildLevel(const DrawnLevel& drawn);

// The letters that a language seldom uses stay out of its bag, but for those that a goal needs, and where the drawing
// asks for them. Where a language falls behind, more of them go.
using Help = std::array<int, GameConstants::SUPPORTED_LANGUAGES.size()>;  // letters less, in the order of the languages
void SetLetters(LevelTemplate& level, const DrawnLevel& drawn, const Help& help);
