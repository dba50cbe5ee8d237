// Makes a level out of its drawing. Moves, seed and thresholds are left to Tuning.h.
#pragma once

#include "Course.h"
#include "levels/LevelTemplate.h"

LevelTemplate BuildLevel(const DrawnLevel& drawn);
void SetPowerUps(LevelTemplate& level, const DrawnLevel& drawn);

// The letters that a language seldom uses stay out of its bag, but for those that a goal needs, and where the drawing
// asks for them. More may go: some of the next ones, which is kind to everybody, or a single one, so that others follow
// each other. With each choice the letters on the board spell another word.
using LetterChoices = std::array<int, GameConstants::SUPPORTED_LANGUAGES.size()>;  // in the order of the languages
inline constexpr int numberOfLetterChoices = 12;
void SetLetters(LevelTemplate& level, const DrawnLevel& drawn, const LetterChoices& choices);
