/*
 * Checks the sums that turn level indices into islands, map nodes and maps, and back. Levels,
 * nodes and islands count from 0, maps and level numbers from 1. One node, the gate at 40, holds
 * no level, so nodes and levels drift apart by one behind it. Long walks compare these functions
 * with simple counters kept by the tests.
 */
#include "levels/MapArithmetic.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"

using namespace MapArithmetic;

// Walks along all islands in order and compares every level with the place reached.
TEST(MapArithmetic, IslandsFollowEachOtherWithoutGaps) {
    int level = 0;
    for (int island = 0; level < 1300; ++island) {
        // Islands 0 to 17 have 5 levels and those behind them 15, so island 18 starts at level 90.
        // Island 77 starts at 90 + 59 * 15 = 975 and, with its 25 levels, ends before 1000.
        const int length = island < 18 ? 5 : island == 77 ? 25 : 15;
        ASSERT_EQ(GetNumberOfLevelsOnIsland(island), length) << island;
        ASSERT_EQ(GetStartLevelIndexOfIsland(island), level) << island;
        for (int place = 0; place < length; ++place, ++level) {
            ASSERT_EQ(GetIslandIndexForLevel(level), island) << level;
            ASSERT_EQ(IsLevelAtTheStartOfIsland(level), place == 0) << level;
            ASSERT_EQ(IsLevelAtTheEndOfIsland(level), place == length - 1) << level;
        }
    }
}

TEST(MapArithmetic, EveryLevelHasANodeAndOnlyTheGateHasNoLevel) {
    int level = 0;
    for (int node = 0; node < 1300; ++node) {
        ASSERT_EQ(IsMapNodeALevel(node), node != 40);
        if (node == 40) {
            ASSERT_EQ(GetLevelNumberForMapNodeIndex(node), -1);
            continue;
        }
        ASSERT_EQ(GetLeaderBoardIdForLevelIndex(level), node);
        // The number is one more than the index, so the increment gives the expected number and
        // moves on at once. Node 41, just behind the gate, holds index 40 and number 41.
        ASSERT_EQ(GetLevelNumberForMapNodeIndex(node), ++level);
    }
}

TEST(MapArithmetic, TheLastDrawnMapBeginsAgainBeyondIt) {
    EXPECT_EQ(GetDrawnIsland(51), 51);
    for (int map : {4, 5, 6}) {
        const int first = GetIslandsBeforeMap(map);
        // From map 4 on, a map starts with the drawing of island 37 again, and 12 islands further
        // on it shows 49.
        EXPECT_EQ(GetDrawnIsland(first), 37);
        EXPECT_EQ(GetDrawnIsland(first + 12), 49);
    }
}

TEST(MapArithmetic, MapsJoinAtIslandsAndNodes) {
    for (int number = 1; number <= 5; ++number) {
        SCOPED_TRACE(number);
        const Map& map = *FindMap(number);
        const Map& next = *FindMap(number + 1);
        EXPECT_EQ(next.firstNode, map.lastNode + 1);
        EXPECT_EQ(GetLeaderBoardIdForLevelIndex(map.lastLevelIndex), map.lastNode);
        // Both last values are inclusive and islands count from 0, so the last island plus one is
        // the number of islands before the next map.
        EXPECT_EQ(GetIslandIndexForLevel(map.lastLevelIndex) + 1, next.islandsBefore);
        EXPECT_EQ(GetMapForLevelIndex(map.lastLevelIndex), number);
        EXPECT_EQ(GetMapForLevelIndex(map.lastLevelIndex + 1), number + 1);
        EXPECT_TRUE(IsLastLevelOfMap(map.lastLevelIndex, number));
        EXPECT_FALSE(IsLastLevelOfMap(map.lastLevelIndex, number + 1));
    }
}

TEST(MapArithmetic, AnUnknownMapIsLogged) {
    Log::Capture log;
    // An unknown map is logged and answered with a default, 0 islands or tribe 1, so the caller
    // can go on.
    EXPECT_EQ(GetIslandsBeforeMap(7), 0);
    EXPECT_EQ(GetTribeOfMap(0), 1);
    EXPECT_TRUE(log.Has("Not handling map number 7"));
    EXPECT_TRUE(log.Has("Current map number not being handled 0"));
}
