// What the rules, the pictures and the checks of levels need to know of each kind of objective.
#pragma once

#include <cstddef>

#include "levels/LevelTemplate.h"
#include "levels/TileMode.h"

enum class Counted { Nothing, FreedCreatures, RemovedTiles, ActivatedTiles, Words };

struct ObjectiveTraits {
    Counted counted = Counted::Nothing;
    TileMode tileMode = TileMode::None;  // of the activated tiles
    bool hasColor = false;               // counts only tiles of its own colour
    std::size_t shortestText = 0;        // of the letters or the word that it asks for
    std::size_t longestText = 0;
};

constexpr ObjectiveTraits TraitsOf(LevelObjectiveType type) {
    using enum LevelObjectiveType;
    switch (type) {
        case NOT_SUPPORTED_YET_RemoveBlockerTiles:
        case NOT_SUPPORTED_YET_DoNotLoseXLetters:
            return {};
        case RemoveBringToBottomTiles:
            return {.counted = Counted::FreedCreatures};
        case RemoveColouredTiles:
            return {.counted = Counted::RemovedTiles, .hasColor = true};
        case ActivateStreamTiles:
            return {.counted = Counted::ActivatedTiles, .tileMode = TileMode::Striped, .hasColor = true};
        case ActivateBombTiles:
            return {.counted = Counted::ActivatedTiles, .tileMode = TileMode::Bomb, .hasColor = true};
        case ActivateGemTiles:
            return {.counted = Counted::ActivatedTiles, .tileMode = TileMode::SuperBomb};
        case NumOfXLetterWords:
            return {.counted = Counted::Words};
        case NumOfWordsWithLetter:
        case NumOfWordsStartingWithLetter:
            return {.counted = Counted::Words, .shortestText = 1, .longestText = 1};
        case NumOfWordsWithTwoLetters:
            return {.counted = Counted::Words, .shortestText = 2, .longestText = 2};
        case FindSpecificWord:
            return {.counted = Counted::Words, .shortestText = 3, .longestText = 15};
    }
    return {};
}

// Whether tiles of this colour count.
constexpr bool CountsColor(const LevelObjective& objective, TileColor color) {
    return !TraitsOf(objective.type).hasColor || objective.tileColor == color;
}

// The objective that counts tiles of this kind when they go off.
constexpr LevelObjectiveType ActivationOf(TileMode mode) {
    for (const auto& [type, name] : enumMembers<LevelObjectiveType>) {
        const ObjectiveTraits traits = TraitsOf(type);
        if (traits.counted == Counted::ActivatedTiles && traits.tileMode == mode) return type;
    }
    return LevelObjectiveType::ActivateGemTiles;
}
