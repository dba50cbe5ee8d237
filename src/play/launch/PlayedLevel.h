// What remains of a level once it is decided. The screens after it read only this.
#pragma once

#include "board/LevelListener.h"

struct PlayedLevel {
    int levelIndex = 0;
    int starsBefore = 0;  // from earlier plays
    LevelTemplate level;
    LevelResult result;
};
