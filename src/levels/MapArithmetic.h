// How nodes, levels, islands, creatures and maps hang together.
//   node:   a place on the map, and the id of its leaderboard; the gate is a node without a level
//   level:  counted from 0 as an index, from 1 as the number that players see
//   island: counted from 0 over all maps; each has one creature, whose mask index is the island's
#pragma once

namespace MapArithmetic {

inline constexpr int GATE_NODE_INDEX = 40;
inline constexpr int ISLANDS_WITH_5_LEVELS = 18;
inline constexpr int LastLevelIndexOfTribe3 = 77;
inline constexpr int masksInTribe = 26;
inline constexpr int LONG_ISLAND = 77;  // has 25 levels

bool IsMapNodeALevel(int node);
int GetLevelNumberForMapNodeIndex(int node);  // -1 for the gate
int GetLeaderBoardIdForLevelIndex(int levelIndex);

int GetIslandIndexForLevel(int levelIndex);
int GetMaskIndexForLevel(int levelIndex);
int GetMaskIndexForLevelInCurrentTribe(int levelIndex);
int GetNumberOfLevelsOnIsland(int island);
// Beyond the drawn maps the last of them begins again: which of its islands an island looks like, and is called.
int GetDrawnIsland(int island);
int GetStartLevelIndexOfIsland(int island);
bool IsLevelAtTheStartOfIsland(int levelIndex);
bool IsLevelAtTheEndOfIsland(int levelIndex);

struct Map {
    int firstNode;
    int lastNode;
    int lastLevelIndex;
    int islandsBefore;
    int tribe;
};
// Maps are numbered from 1 to 6; nothing for another number.
const Map* FindMap(int mapNumber);
int GetMapForLevelIndex(int levelIndex);
int GetIslandsBeforeMap(int mapNumber);
int GetTribeOfMap(int mapNumber);
bool IsLastLevelOfMap(int levelIndex, int mapNumber);

}  // namespace MapArithmetic
