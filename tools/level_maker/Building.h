// Makes a level out of its drawing. Moves, seed and thresholds are left to Tuning.h.
#pragma once

#include "Course.h"
#include "levels/LevelTemplate.h"

LevelTemplate BuildLevel(const DrawnLevel& drawn);
void SetPowerUps(LevelTemplate& level, const DrawnLevel& drawn);

// The letters that a language seldom uses stay out of its bag, but for those that a goal needs, and where the drawing
// asks for them. One or two more may go: then others follow each other, and what was unlucky in one language is so no
// longer. With each choice the letters on the board spell another word.
using LetterChoices = std::array<int, GameConstants::SUPPORTED_LANGUAGES.size()>;  // in the order of the languages
inline constexpr int numberOfLetterChoices = 32;
void SetLetters(LevelTemplate& level, const DrawnLevel& drawn, const LetterChoices& choices);
