// Makes a level out of the idea for its place.
#pragma once

#include "levels/LevelTemplate.h"

// Moves, seed and thresholds are left to Tuning.h. Another attempt gives other colours, letters and amounts for the
// same idea; late ones ask for what can be measured out more finely.
LevelTemplate DesignLevel(int levelIndex, int attempt);
