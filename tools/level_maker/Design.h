// Designs the built-in levels: playable ones for every place, more varied as they go on.
#pragma once

#include "levels/LevelTemplate.h"

// Moves and thresholds are left to Tuning.h. Another attempt gives another level for the same place.
LevelTemplate DesignLevel(int levelIndex, int attempt);

// How many of casual players shall win it: fewer towards the end of an island, and on hard levels.
double WantedWinRate(int levelIndex);

bool IsHardLevel(int levelIndex);
