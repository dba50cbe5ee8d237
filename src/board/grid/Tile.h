// What lies in a cell: a coloured tile, a special one, a caged creature, or the letter that a matched tile became.
#pragma once

#include <optional>

#include "levels/GridVector.h"
#include "levels/TileColor.h"
#include "levels/TileMode.h"

struct PlaceHolder;

// What a tile does at the moment it is queued for removal.
enum class RemovalEffect {
    None,
    Score,
    Stripe,
    Bomb,
    SuperBomb,
    DoubleStripe,
    DoubleBomb,
    StripeAndBomb,
    DoubleSuperBomb
};

struct Tile {
    int id = 0;  // new with every spawn: pictures follow a tile by it
    TileColor tileColor = TileColor::Unset;
    TileMode tileMode = TileMode::Normal;
    PlaceHolder* currentHolder = nullptr;  // kept after the tile has left: effects start from there

    bool isEnabled = true;  // not while a tutorial points elsewhere
    bool isSpawnedJustNow = true;
    bool isQueuedForRemoval = false;
    RemovalEffect removalEffect = RemovalEffect::Score;
    Tile* comboPartner = nullptr;
    std::optional<bool> isRemovedByHorizontalStripe;

    bool activateStripeDirectionRandomly = false;
    bool decrementMovesLeftOnActivation = false;
    bool alreadyActivated = false;
    TileColor tileTypeToRemove = TileColor::Unset;
    TileMode convertTilesToMode = TileMode::Normal;
    bool removeAllLettersFromBoard = false;

    char letter = 0;
    int multiplier = 1;
    TileColor prevTileColorBeforeConvertingToLetter = TileColor::Unset;
    bool isConvertedToLetterJustNow = false;
    bool isLetterBeingRemovedBySpecialEffectOrPowerUp = false;
    bool isLetterPartOfLastWord = false;
    bool isLetterIndestructable = false;
    bool isLetterSelected = false;  // for the word being built
    bool isGolden = false;
    bool isCrewEvent = false;
    int letterTicksLeft = 0;
    bool isTimerRunning = false;
    bool isBlinking = false;  // the timer has run out
    bool letterTimeCancelled = false;

    bool IsLetter() const { return tileColor == TileColor::Letter; }
    bool IsCage() const { return tileMode == TileMode::BringToBottom; }
    bool IsSpecial() const {
        return tileMode == TileMode::Striped || tileMode == TileMode::Bomb || tileMode == TileMode::SuperBomb;
    }
    // A matched tile of this kind becomes a letter; the others leave, and act as they do.
    bool CanSwitchToLetter() const { return tileMode == TileMode::Normal; }
    bool IsOnBoard() const;
};
