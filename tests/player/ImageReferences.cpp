/*
 * Asks for pictures by key and checks that a key without one still gets a fixed picture, so that
 * the screen has something to draw.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "player/inventory/ImageReferenceManager.h"

using namespace ImageReferenceManager;

// Two of these gaps are also checked in the log, which is captured before the first call.
TEST(ImageReferences, WhatHasNoPictureShowsAFixedOneAndIsLogged) {
    const Log::Capture log;
    EXPECT_EQ(getColorObjectiveTileSprite(LevelObjectiveType::RemoveColouredTiles, TileColor::Blue).Name(),
              "hud_tilesWater");
    EXPECT_EQ(getColorObjectiveTileSprite(LevelObjectiveType::FindSpecificWord, TileColor::Blue).Name(),
              "hud_tilesFire");
    EXPECT_TRUE(log.Has("We dont have a key for: FindSpecificWord  Blue"));
    EXPECT_EQ(getBundleItemIcon(VorlandexInventoryItem::switchTilesPowerUp).Name(), "powerUpIcon_joker");
    EXPECT_TRUE(log.Has("We dont have an icon for key: switchTilesPowerUp"));
    EXPECT_EQ(getChestIcon(ChestType::fromDeepLink, true).Name(), "silverChestOpened");
    EXPECT_EQ(getChestIcon(ChestType::gold, false).Name(), "goldenChestClosed");
    // No league has the number 9; the cast tests a value outside the enum.
    EXPECT_EQ(getLeagueIcon(static_cast<LetterRushLeague>(9)).Name(), "leagueCopper");
}
