// A cell of the board. Its kind decides what it holds and what passes.
#pragma once

#include <algorithm>

#include "board/grid/Tile.h"
#include "levels/GridVector.h"
#include "levels/PlaceHolderType.h"

struct PlaceHolder {
    GridVector gridCoord;
    PlaceHolderType holderType = PlaceHolderType::PassThrough;
    Tile* tile = nullptr;
    TileColor bitColor = TileColor::Unset;  // the plane of the colour bits that this cell is in
    TileMode bitMode = TileMode::Normal;
    int recentChange = 0;  // stamp of the last arrival
    char startAsLetter = 0;
    bool isChained = false;
    bool isOccupied = false;

    // A cell made as a blocker stays one when its tiers are gone, though it then holds tiles. Jelly below ends it.
    bool isBlockerPlaceHolder = false;
    int tiersLeft = 0;
    bool alreadyMatchedThisTurn = false;

    int jellyTiers = 0;  // each tile removed here takes one; a blocker on it is ice

    int pathSearchOffset = 0;  // of a gap: rows down to its end

    bool HoldsTiles() const {
        return holderType != PlaceHolderType::PassThrough && holderType != PlaceHolderType::InvisibleBlocker;
    }
    bool IsBuffer() const { return holderType == PlaceHolderType::TileSpawner; }
    bool IsImmovable() const {
        return holderType == PlaceHolderType::Blocker || holderType == PlaceHolderType::InvisibleBlocker || isChained;
    }

    bool IsInIce() const { return jellyTiers > 0 && tiersLeft > 0; }

    void SetLevelWeight(int weight) { levelWeight = std::clamp(weight, 0, 1); }

    // The lower, the sooner a falling tile comes here; above 0 it never does.
    int GetMovementScore(int movementPenalty) const {
        const bool isClosed = !HoldsTiles() || isChained || tiersLeft > 0 || isOccupied;
        return levelWeight + (isClosed ? 10 : 0) + movementPenalty;
    }

  private:
    int levelWeight = 1;
};

inline bool Tile::IsOnBoard() const { return currentHolder && currentHolder->tile == this; }
