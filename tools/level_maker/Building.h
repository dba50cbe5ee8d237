// Makes a level out of its drawing. Moves, seed and thresholds are left to Tuning.h.
#pragma once

#include "Course.h"
#include "levels/LevelTemplate.h"

LevelTemplate BuildLevel(const DrawnLevel& drawn);
void SetPowerUps(LevelTemplate& level, const DrawnLevel& drawn);
