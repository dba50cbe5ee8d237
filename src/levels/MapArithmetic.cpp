/*
 * Converts between nodes, levels, islands and maps by arithmetic on a few constants and one small
 * table. Two irregular places run through it: the gate, which takes a node but no level and so
 * shifts nodes against levels by one, and the long island, which moves later islands by 10 levels.
 * The functions keep no state and build on each other, so a changed constant must still agree with
 * the numbers in the table.
 */
#include "levels/MapArithmetic.h"

#include <algorithm>
#include <iterator>
#include <limits>

#include "engine/base/Log.h"

namespace MapArithmetic {

namespace {

constexpr int open = std::numeric_limits<int>::max();
// The rows must rise, as the search for a level's map relies on it. Map 1 has 211 nodes but 210
// levels because of the gate; its 18 small and 8 large islands hold 90 + 120 levels, which makes
// 26 islands before map 2.
constexpr Map maps[] = {
    {0, 210, 209, 0, 1},    {211, 375, 374, 26, 2},  {376, 600, 599, 37, 2},
    {601, 795, 794, 52, 3}, {796, 1000, 999, 65, 3}, {1001, open, open, 78, 4},
};

// Islands have 5 levels at first and 15 later. One is longer, which moves all behind it.
constexpr int levelsOnSmallIsland = 5;
constexpr int levelsOnIsland = 15;
constexpr int firstLevelOfLargeIslands = ISLANDS_WITH_5_LEVELS * levelsOnSmallIsland;
constexpr int extraLevelsOfLongIsland = 10;

}  // namespace

bool IsMapNodeALevel(int node) { return node != GATE_NODE_INDEX; }

int GetLevelNumberForMapNodeIndex(int node) {
    if (!IsMapNodeALevel(node)) return -1;
    // Node 39 is level number 40 and node 41 is number 41: behind the gate, the node without a
    // level makes up for counting from 1.
    return node < GATE_NODE_INDEX ? node + 1 : node;
}

int GetLeaderBoardIdForLevelIndex(int levelIndex) { return levelIndex < GATE_NODE_INDEX ? levelIndex : levelIndex + 1; }

int GetStartLevelIndexOfIsland(int island) {
    if (island < ISLANDS_WITH_5_LEVELS) return island * levelsOnSmallIsland;
    const int start = firstLevelOfLargeIslands + (island - ISLANDS_WITH_5_LEVELS) * levelsOnIsland;
    // Island 77 starts at 90 + 59 * 15 = 975, and island 78 at 990 + 10 = 1000.
    return island > LONG_ISLAND ? start + extraLevelsOfLongIsland : start;
}

int GetNumberOfLevelsOnIsland(int island) {
    return GetStartLevelIndexOfIsland(island + 1) - GetStartLevelIndexOfIsland(island);
}

int GetDrawnIsland(int island) {
    constexpr int lastDrawnMap = 3;
    const int map = GetMapForLevelIndex(GetStartLevelIndexOfIsland(island));
    if (map <= lastDrawnMap) return island;
    // Keeps the place within the map: island 60 has 60 - 52 = 8 islands before it on map 4, and so
    // looks like island 37 + 8 = 45.
    return island - GetIslandsBeforeMap(map) + GetIslandsBeforeMap(lastDrawnMap);
}

int GetIslandIndexForLevel(int levelIndex) {
    if (levelIndex < firstLevelOfLargeIslands) return levelIndex / levelsOnSmallIsland;
    // The last 10 levels of the long island count as beyond too: level 990 gives (990 - 10 - 90) /
    // 15 + 18 = 77, while without the deduction it would land on island 78.
    const bool isBeyond = levelIndex >= GetStartLevelIndexOfIsland(LONG_ISLAND) + levelsOnIsland;
    const int extra = isBeyond ? extraLevelsOfLongIsland : 0;
    return (levelIndex - extra - firstLevelOfLargeIslands) / levelsOnIsland + ISLANDS_WITH_5_LEVELS;
}

int GetMaskIndexForLevel(int levelIndex) { return GetIslandIndexForLevel(levelIndex); }

int GetMaskIndexForLevelInCurrentTribe(int levelIndex) { return GetMaskIndexForLevel(levelIndex) % masksInTribe; }

bool IsLevelAtTheStartOfIsland(int levelIndex) {
    return GetStartLevelIndexOfIsland(GetIslandIndexForLevel(levelIndex)) == levelIndex;
}

bool IsLevelAtTheEndOfIsland(int levelIndex) { return IsLevelAtTheStartOfIsland(levelIndex + 1); }

const Map* FindMap(int mapNumber) {
    return mapNumber >= 1 && mapNumber <= std::ssize(maps) ? &maps[mapNumber - 1] : nullptr;
}

int GetMapForLevelIndex(int levelIndex) {
    // Finds the first map whose last level is not before this one: 209 gives map 1, 210 gives map
    // 2. The open end of the last row keeps the search from running past the table.
    return 1 + static_cast<int>(std::ranges::lower_bound(maps, levelIndex, {}, &Map::lastLevelIndex) - maps);
}

int GetIslandsBeforeMap(int mapNumber) {
    if (const Map* map = FindMap(mapNumber)) return map->islandsBefore;
    Log::Error("Not handling map number ", mapNumber);
    return 0;
}

int GetTribeOfMap(int mapNumber) {
    if (const Map* map = FindMap(mapNumber)) return map->tribe;
    Log::Error("Current map number not being handled ", mapNumber);
    return 1;
}

bool IsLastLevelOfMap(int levelIndex, int mapNumber) {
    const Map* map = FindMap(mapNumber);
    return map && map->lastLevelIndex == levelIndex;
}

}  // namespace MapArithmetic
