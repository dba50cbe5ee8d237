/*
 * Changes the board for power-ups and tells whether they may be used. UseOn asks CanUseOn itself,
 * so a refused item leaves the board alone; a granted removal goes through the level's deletion
 * queue, and a granted special tile replaces the one in the cell. Both ways of clearing end with
 * RemoveTiles and the RemovedTiles transition, which hands the board back to the state machine.
 * The remaining functions only answer questions.
 */
#include "board/PowerUpEffects.h"

#include <algorithm>

#include "board/TilePuzzleController.h"

namespace {

using enum VorlandexInventoryItem;

// The power-up flag makes the queue take a coloured tile away instead of turning it into a letter,
// and spares the neighbours. A chained tile loses only its chain and stays. A cell without a tile
// is hit as if a match lay beside it, so a blocker with two tiers keeps one.
void RemoveFrom(TilePuzzleController& level, PlaceHolder& cell) {
    if (Tile* tile = cell.tile) {
        tile->isLetterBeingRemovedBySpecialEffectOrPowerUp = tile->IsLetter();
        level.QueueTileForDeletion(tile, true);
    } else {
        level.OnMatchNeighbour(cell);
    }
    level.RemoveTiles();
    level.SetTransition(TilePuzzleTransition::RemovedTiles);
}

bool AreAlike(const Tile& a, const Tile& b) {
    return a.tileColor == b.tileColor && a.tileMode == b.tileMode &&
           (!a.IsLetter() || (a.letter == b.letter && a.multiplier == b.multiplier));
}

}  // namespace

bool PowerUpEffects::CanUseOn(VorlandexInventoryItem item, const PlaceHolder& cell) {
    const Tile* tile = cell.tile;
    if (!tile) return item == removeSingleTilePowerUp && cell.isBlockerPlaceHolder;
    if (item == switchTilesPowerUp) return true;
    if (tile->IsCage() || tile->isLetterIndestructable) return false;
    switch (item) {
        case removeSingleTilePowerUp:
            return true;
        case letterSlotPowerUp:
            return tile->IsLetter() && !cell.isChained;  // that would break, and the letter stay
        case placeStripedTilePowerUp:
            return !tile->IsLetter() && tile->tileMode != TileMode::Striped && tile->tileMode != TileMode::SuperBomb;
        case placeBombTilePowerUp:
            return !tile->IsLetter() && tile->tileMode != TileMode::Bomb && tile->tileMode != TileMode::SuperBomb;
        case placeGemPowerUp:
            return tile->tileMode != TileMode::SuperBomb && !cell.isChained;  // without a colour no match frees it
        default:
            return false;
    }
}

void PowerUpEffects::UseOn(TilePuzzleController& level, VorlandexInventoryItem item, PlaceHolder& cell) {
    if (!CanUseOn(item, cell)) return;
    level.listener.LightningStruck(nullptr, cell.gridCoord);
    if (item == removeSingleTilePowerUp) return RemoveFrom(level, cell);
    // Read now, because ChangeTileTo replaces the tile that holds it.
    const TileColor color = cell.tile->tileColor;
    if (item == placeStripedTilePowerUp) level.ChangeTileTo(cell, color, TileMode::Striped);
    if (item == placeBombTilePowerUp) level.ChangeTileTo(cell, color, TileMode::Bomb);
    if (item == placeGemPowerUp) level.ChangeTileTo(cell, TileColor::Unset, TileMode::SuperBomb);
}

void PowerUpEffects::ClearThreeLines(TilePuzzleController& level, GridVector start, bool isHorizontal) {
    const Tile* tile = level.grid.GetTile(start);
    const TileColor color = tile ? tile->tileColor : TileColor::Unset;
    for (int offset = -1; offset <= 1; ++offset) {
        // From row 0 the lines are -1, 0 and 1, and the first is skipped.
        const int line = (isHorizontal ? start.y : start.x) + offset;
        if (line >= 0 && line < PuzzleGrid::rows) level.effects.ClearLine(start, line, isHorizontal, color);
    }
    level.RemoveTiles();
    level.SetTransition(TilePuzzleTransition::RemovedTiles);
}

// Both cells must hold a tile. Each tile is tested against the cell it would move to, not the one
// it leaves.
bool PowerUpEffects::CanSwitch(const PlaceHolder& a, const PlaceHolder& b) {
    const auto isLockedIn = [](const Tile& tile, const PlaceHolder& cell) {
        return cell.isChained && (tile.IsCage() || tile.tileMode == TileMode::SuperBomb);
    };
    return !AreAlike(*a.tile, *b.tile) && !isLockedIn(*a.tile, b) && !isLockedIn(*b.tile, a);
}

bool PowerUpEffects::HasBlockers(const TilePuzzleController& level) {
    // A blocker without tiers left has become InteractableTile, though isBlockerPlaceHolder may
    // still be set, so holderType is the one to ask.
    return std::ranges::any_of(level.grid.Board(),
                               [](const PlaceHolder& cell) { return cell.holderType == PlaceHolderType::Blocker; });
}

bool PowerUpEffects::HasTimedLetters(const TilePuzzleController& level) {
    const auto letters = level.grid.FindAllLetterTiles(false);
    return std::ranges::any_of(letters, &Tile::isTimerRunning);
}
