// The sentence that tells the player what an objective asks, ready for display.
#pragma once

#include <span>
#include <string>
#include <string_view>

struct LevelObjective;

// In the current language; the objective must be set up for it (LevelTemplate::SetUp).
std::string GetObjectiveText(const LevelObjective& objective);
// The same in fewer words, beside a number that tells how often.
std::string GetObjectiveWords(const LevelObjective& objective);
// Two lines for the first goals. Red tiles and blue ones are one sentence, without a number.
std::string GetFirstObjectives(std::span<const LevelObjective> objectives);

// Letters in the code of the level files as tiles show them.
std::string ShownLetters(std::string_view letters);
