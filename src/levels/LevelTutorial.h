// What a level teaches, step by step. Written in assets/levels/lessons.txt, which tells what each kind of step means.
#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "levels/GridVector.h"
#include "levels/LanguageTexts.h"
#include "levels/TileColor.h"
#include "levels/TileMode.h"
#include "ports/VorlandexInventoryItem.h"

enum class NotificationType : int;

struct TilePositionAndType {
    GridVector pos;
    TileMode mode = TileMode::Normal;
    TileColor color = TileColor::Red;
};

struct TutorialStep {
    enum class ActionType {
        Swipe,                // swap the tiles at swipeFrom and swipeTo
        SelectLetters,        // build exactWord from the highlighted letters
        PointToGameObject,    // tap what toBePointed names
        MessageOnly,          // read
        WaitForNotification,  // play on
        PointToCoordinate,    // tap the cell at swipeFrom
        PointToJokerLetter,   // pick the first letter of exactWord
        RemoveTiles           // nobody does anything: all tiles of removedColor turn into letters
    };
    enum class HandPosition { FromBottomLeft, FromBottomRight, FromTopLeft, FromTopRight };

    ActionType actionType = ActionType::MessageOnly;
    std::string textKey = {};                     // without one there is no bubble
    std::vector<GridVector> highlightTiles = {};  // in the order of the word; none: everything stays lit
    GridVector swipeFrom = {};
    GridVector swipeTo = {};
    std::vector<GridVector> otherSwipes = {};            // also good in place of swipeTo
    std::string toBePointed = {};                        // the name of an object on the screen
    std::optional<VorlandexInventoryItem> powerUp = {};  // its button is pointed at; who has none is lent one
    std::optional<VorlandexInventoryItem> inHand = {};   // the power-up that is used on swipeFrom, and on swipeTo
    HandPosition handPosition = HandPosition::FromBottomLeft;
    HandPosition handPositionInArabic = HandPosition::FromBottomLeft;
    LanguageTexts exactWord = {};  // in the letter code; where the player is free, one of those that lie there
    std::vector<NotificationType> endsOn = {};  // whichever comes first
    bool playsOn = false;                       // nothing is closed to the player meanwhile
    bool enableContinueButton = false;
    bool showsLetterTimer = false;  // beside the bubble a sample letter runs out of time
    TileColor removedColor = TileColor::Red;

    // What the step brings about, for those who check it.
    struct Outcome {
        std::string what;
        std::vector<GridVector> cells;
    };
    std::vector<GridVector> match = {};
    std::vector<Outcome> outcomes = {};

    bool IsAboutFriends() const { return toBePointed == "askForHelp"; }

    bool EndsOn(NotificationType type) const { return std::ranges::count(endsOn, type) > 0; }
    bool IsAcross() const { return swipeFrom.y == swipeTo.y; }
    // Whether the power-up may be used here. Three lines are the same ones from each of their cells.
    bool Takes(GridVector cell) const {
        if (inHand != VorlandexInventoryItem::remove3RowsOrColumnsPowerUp)
            return std::ranges::count(highlightTiles, cell);
        return IsAcross() ? cell.y == swipeFrom.y : cell.x == swipeFrom.x;
    }
    std::string ToText() const { return textKey; }
};

struct LevelTutorial {
    int levelIndex = 0;
    std::vector<TutorialStep> steps = {};
    std::vector<TilePositionAndType> startWithTiles = {};
    LanguageTexts characterBuffer = {};  // what its tiles turn into, in that order

    // The power-ups that it teaches. They can be used while it runs, and no others.
    bool IsItemAMustHave(VorlandexInventoryItem item) const {
        return std::ranges::any_of(steps, [item](const TutorialStep& step) { return step.powerUp == item; });
    }
};
