// Plays a level as a person does: good swaps and the words that come to mind, some of them overlooked. No power-ups.
#pragma once

#include <string>
#include <string_view>

#include "Vocabulary.h"
#include "levels/LevelTemplate.h"

class BuiltInWords;

struct PlayedLevel {
    bool won = false;
    int movesDone = 0;         // until the objectives were met
    int scoreBeforeBonus = 0;  // at that moment
    int score = 0;
    std::string actions;  // see WrittenGame.h
};

// On the level's own seed; players of another number choose differently.
PlayedLevel PlayLevel(const LevelTemplate& level, std::string_view language, int player, Skill skill = Skill::Casual);

const BuiltInWords& Dictionary(std::string_view language);
