// The sentence that tells the player what an objective asks, ready for display.
#pragma once

#include <string>
#include <string_view>

struct LevelObjective;

// In the current language; the objective must be set up for it (LevelTemplate::SetUp).
std::string GetObjectiveText(const LevelObjective& objective);

// Letters in the code of the level files as tiles show them.
std::string ShownLetters(std::string_view letters);
