// Everything countable that a player can hold. Names and numbers are stored on devices: never rename or renumber.
#pragma once

#include "engine/base/EnumNames.h"

enum class VorlandexInventoryItem {
    coins,
    beginWithAdditionalTime,
    beginWithAdditionalMoves,
    beginWithGem,
    beginWithStriped,
    beginWithIncreasedMultiplierOccurrence,
    beginWithLetterBuff,
    removeSingleTilePowerUp,
    letterSlotPowerUp,
    shuffleTilesPowerUp,
    removeAllBlockersPowerUp,
    freezeTimedLettersPowerUp,
    joker,
    increaseMultipliersPowerUp,
    remove3RowsOrColumnsPowerUp,
    placeStripedTilePowerUp,
    placeBombTilePowerUp,
    placeGemPowerUp,
    switchTilesPowerUp,
    lives,
    findLongestWord,
    beginWithBomb,
    unlockAnagram,
    beginWithRemoveAllBlockers,
    unlimitedLives,
    Sunchest
};

template <>
inline constexpr EnumMember<VorlandexInventoryItem> enumMembers<VorlandexInventoryItem>[] = {
    {VorlandexInventoryItem::coins, "coins"},
    {VorlandexInventoryItem::beginWithAdditionalTime, "beginWithAdditionalTime"},
    {VorlandexInventoryItem::beginWithAdditionalMoves, "beginWithAdditionalMoves"},
    {VorlandexInventoryItem::beginWithGem, "beginWithGem"},
    {VorlandexInventoryItem::beginWithStriped, "beginWithStriped"},
    {VorlandexInventoryItem::beginWithIncreasedMultiplierOccurrence, "beginWithIncreasedMultiplierOccurrence"},
    {VorlandexInventoryItem::beginWithLetterBuff, "beginWithLetterBuff"},
    {VorlandexInventoryItem::removeSingleTilePowerUp, "removeSingleTilePowerUp"},
    {VorlandexInventoryItem::letterSlotPowerUp, "letterSlotPowerUp"},
    {VorlandexInventoryItem::shuffleTilesPowerUp, "shuffleTilesPowerUp"},
    {VorlandexInventoryItem::removeAllBlockersPowerUp, "removeAllBlockersPowerUp"},
    {VorlandexInventoryItem::freezeTimedLettersPowerUp, "freezeTimedLettersPowerUp"},
    {VorlandexInventoryItem::joker, "joker"},
    {VorlandexInventoryItem::increaseMultipliersPowerUp, "increaseMultipliersPowerUp"},
    {VorlandexInventoryItem::remove3RowsOrColumnsPowerUp, "remove3RowsOrColumnsPowerUp"},
    {VorlandexInventoryItem::placeStripedTilePowerUp, "placeStripedTilePowerUp"},
    {VorlandexInventoryItem::placeBombTilePowerUp, "placeBombTilePowerUp"},
    {VorlandexInventoryItem::placeGemPowerUp, "placeGemPowerUp"},
    {VorlandexInventoryItem::switchTilesPowerUp, "switchTilesPowerUp"},
    {VorlandexInventoryItem::lives, "lives"},
    {VorlandexInventoryItem::findLongestWord, "findLongestWord"},
    {VorlandexInventoryItem::beginWithBomb, "beginWithBomb"},
    {VorlandexInventoryItem::unlockAnagram, "unlockAnagram"},
    {VorlandexInventoryItem::beginWithRemoveAllBlockers, "beginWithRemoveAllBlockers"},
    {VorlandexInventoryItem::unlimitedLives, "unlimitedLives"},
    {VorlandexInventoryItem::Sunchest, "Sunchest"}};
