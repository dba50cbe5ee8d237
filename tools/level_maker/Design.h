// Designs the built-in levels: what each place teaches, asks and looks like.
#pragma once

#include "levels/LevelTemplate.h"

// Moves, seed and thresholds are left to Tuning.h. Another attempt gives other colours, letters and amounts for the
// same idea; late ones ask for less.
LevelTemplate DesignLevel(int levelIndex, int attempt);

// How many of casual players shall win it: fewer towards the end of an island, in waves over the islands.
double WantedWinRate(int levelIndex);

// How long it shall last, in moves; 0 where the design says what is asked.
int WantedMoves(int levelIndex);

bool IsHardLevel(int levelIndex);
