// Where dialogs find the picture of a thing of the game. One that has none shows a fixed picture, and the log says so.
#pragma once

#include "engine/draw/Image.h"
#include "levels/LevelObjectiveType.h"
#include "levels/TileColor.h"
#include "ports/LetterRushLeague.h"
#include "ports/RewardChest.h"

namespace ImageReferenceManager {

Image getColorObjectiveTileSprite(LevelObjectiveType type, TileColor tileColor);
Image getBundleItemIcon(VorlandexInventoryItem item);
Image getChestIcon(ChestType type, bool opened);
Image getLeagueIcon(LetterRushLeague league);
Image getSunSprite();

}  // namespace ImageReferenceManager
