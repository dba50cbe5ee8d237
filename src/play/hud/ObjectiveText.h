// The sentence that tells the player what an objective asks, ready for display.
#pragma once

#include <string>

struct LevelObjective;

// In the current language; the objective must be set up for it (LevelTemplate::SetUp).
std::string GetObjectiveText(const LevelObjective& objective);
