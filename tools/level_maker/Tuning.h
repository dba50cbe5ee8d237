// Gives a designed level its moves, seed and thresholds from how casual players fare with it.
#pragma once

#include "levels/LevelTemplate.h"

// False where the level is no good: few players would ever win it.
bool Tune(LevelTemplate& level, double winRate);

// Of players who had no part in the tuning.
double MeasureWinRate(const LevelTemplate& level, std::string_view language, int games);
