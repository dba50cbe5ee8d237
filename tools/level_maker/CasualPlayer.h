// Plays a level as a casual person does: good swaps and middling words, some of them overlooked. No power-ups.
#pragma once

#include <string_view>

#include "levels/LevelTemplate.h"

struct PlayedLevel {
    bool won = false;
    int movesDone = 0;         // until the objectives were met
    int scoreBeforeBonus = 0;  // at that moment
    int score = 0;
};

// On the level's own seed; players of another number choose differently.
PlayedLevel PlayCasually(const LevelTemplate& level, std::string_view language, int player);
