// A plain level that can be played, to be spoiled or varied by tests.
#pragma once

#include "levels/LevelTemplate.h"

// Has to pass LevelValidation without a fault, since its tests spoil one thing at a time.
inline LevelTemplate PlainLevel() {
    LevelTemplate level;
    level.bronzeThreshold = 100;
    level.silverThreshold = 200;
    level.goldThreshold = 300;
    level.numOfMoves = 20;
    level.tileDistribution = {{TileColor::Red, 1}, {TileColor::Blue, 1}, {TileColor::Green, 2}, {TileColor::Pink, 1}};
    level.objectives.resize(1);
    level.objectives[0].type = LevelObjectiveType::RemoveColouredTiles;
    level.objectives[0].targetValue = 12;
    for (int i = 0; i < LevelTemplate::cells; ++i) {
        PlaceHolderInfo cell;
        // Cells run row by row from the left: index 10 is column 2 in row 1. Indices from 64 on
        // form the row of spawners above the board.
        cell.coordinates = {i % 8, i / 8};
        cell.placeHolderType = i < 64 ? PlaceHolderType::InteractableTile : PlaceHolderType::TileSpawner;
        level.placeHolders.push_back(cell);
    }
    return level;
}
