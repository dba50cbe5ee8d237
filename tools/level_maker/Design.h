// Designs the built-in levels: playable ones for every place, more varied as they go on.
#pragma once

#include "levels/LevelTemplate.h"

LevelTemplate DesignLevel(int levelIndex);

bool IsHardLevel(int levelIndex);
