// What power-ups do to the board, on a board at rest. Whether the player has one is not asked here.
#pragma once

#include "levels/GridVector.h"
#include "ports/VorlandexInventoryItem.h"

class TilePuzzleController;
struct PlaceHolder;
struct Tile;

namespace PowerUpEffects {

// Items for single cells.
bool CanUseOn(VorlandexInventoryItem item, const PlaceHolder& cell);
void UseOn(TilePuzzleController& level, VorlandexInventoryItem item, PlaceHolder& cell);

// The cell's row and its neighbours, or its column and those beside it.
void ClearThreeLines(TilePuzzleController& level, GridVector start, bool isHorizontal);
// Not where it would change nothing, or lock a creature or a gem in.
bool CanSwitch(const PlaceHolder& a, const PlaceHolder& b);

bool HasBlockers(const TilePuzzleController& level);
bool HasTimedLetters(const TilePuzzleController& level);

}  // namespace PowerUpEffects
