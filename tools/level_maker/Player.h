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
    bool beganClumsily = false;
};

// On the level's own seed. The number makes a person: each chooses differently. Of casual players every second one
// begins with two swaps at random, and every second pair takes the later of two equal swaps or words.
PlayedLevel PlayLevel(const LevelTemplate& level, std::string_view language, int player, Skill skill = Skill::Casual);

const BuiltInWords& Dictionary(std::string_view language);
