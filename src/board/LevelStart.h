// All that a level needs to begin. It asks nobody else while it runs.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "levels/LevelTemplate.h"
#include "levels/LevelTutorial.h"

class WordJudge;

struct LevelSettings {
    float TileAcceleration = 800;  // board units per second squared
    float TileSwapTime = 0.1f;
    float TileLetterTime = 20;
    float DropDelayIncrement = 0.02f;
    int TileBounces = 4;
    float TileBounceDecay = 0.25f;
    std::array<float, 4> multiplierLetterProbabilities = {500, 10, 4, 1};
    int continueGameExtraMoves = 5;
};

struct LevelStart {
    const LevelTemplate* level = nullptr;  // set up for the language; outlives the running level
    std::string_view language = "English";
    std::optional<int> seed = {};      // in place of the level's own
    const WordJudge* words = nullptr;  // without one every word is refused
    LevelSettings settings = {};
    std::vector<VorlandexInventoryItem> boosts = {};           // equipped begin-with items
    std::vector<VorlandexInventoryItem> winStreakBoosts = {};  // given for wins in a row
    std::vector<TilePositionAndType> startWithTiles = {};
    char goldenLetter = 0;                 // of the weekly challenge
    float chanceOfGold = 1;                // for each new tile of that letter
    int crewLettersAtOnce = 0;             // while a crew event counts this level
    std::array<Color, 2> crewColors = {};  // of those letters, from top to bottom
    bool countsLetters = false;            // for an event: "+5" rises from each word
    bool isEndless = false;
    bool canAskFriends = false;  // for help
};
