/*
 * Keeps the player's progress in stored values: the furthest node, the node to play next, the
 * current map and a cached copy of scores and friends. The two nodes are SecureIntValue members,
 * while the map number and the cached state go through QXPrefs and are saved at once when set. A
 * win or the passing of the gate reads the cached state, changes it and writes it back whole.
 */
#include "levels/MapProgress.h"

#include <algorithm>

#include "core/GameConstants.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Text.h"
#include "levels/MapArithmetic.h"

namespace {

constexpr const char* mapNumberKey = "CurrentMapNumber";
constexpr const char* cachedStateKey = "CachedMapState";

}  // namespace

int MapProgress::LastUnlockedLevelNumber() const {
    // While the gate itself is the furthest node this gives -1, as no level lies there.
    return MapArithmetic::GetLevelNumberForMapNodeIndex(LastUnlockedNodeIndex());
}

void MapProgress::UnlockUpTo(int node) {
    if (node > LastUnlockedNodeIndex()) lastUnlockedNode.SetValue(node);
}

void MapProgress::SetNextLevelNodeIndexToPlay(int node) {
    nextNodeToPlay.SetValue(std::clamp(node, 0, GameConstants::NUM_OF_NODES() - 1));
}

void MapProgress::ReturnToFurthest(int levelsCompleted) {
    nextNodeToPlay.SetValue(LastUnlockedNodeIndex());  // not held: the levels of an update aren't known yet
    // The number of completed levels is also the index of the next one: 210 completed gives index
    // 210, the first level of map 2.
    SetCurrentMapNumber(MapArithmetic::GetMapForLevelIndex(levelsCompleted));
}

int MapProgress::CurrentMapNumber() const { return std::max(1, QXPrefs::GetInt(mapNumberKey, 1)); }

void MapProgress::SetCurrentMapNumber(int number) {
    QXPrefs::SetInt(mapNumberKey, number);
    QXPrefs::Save();
}

MapStatusData MapProgress::CachedStatus() const {
    return MapStatusData::Read(QXPrefs::GetString(cachedStateKey)).value_or(MapStatusData());
}

void MapProgress::CacheStatus(const MapStatusData& status) {
    QXPrefs::SetString(cachedStateKey, status.Write());
    QXPrefs::Save();
}

void MapProgress::RecordWin(int node, const BestScoreOfNode& best) {
    MapStatusData status = CachedStatus();
    // Makes sure that the index used below exists: with 3 scores stored and node 5 won, nodes 3, 4
    // and 5 are appended. A node that was already there keeps the higher of its two scores.
    for (int next = static_cast<int>(status.myScores.size()); next <= node; ++next)
        status.myScores.push_back(best(next));
    status.myScores[node] = std::max(status.myScores[node], best(node));
    CacheStatus(status);
}

void MapProgress::ForceGateUnlock(const BestScoreOfNode& best) {
    constexpr int gate = MapArithmetic::GATE_NODE_INDEX;
    RecordWin(gate, best);
    UnlockUpTo(gate);
    // A player who is already beyond the gate keeps their place.
    SetNextLevelNodeIndexToPlay(std::max(gate, NextLevelNodeIndexToPlay()));
}

void MapProgress::ResetForNewPlayer() {
    Preferences::Transaction together;
    lastUnlockedNode.SetValue(0);
    nextNodeToPlay.SetValue(0);
    QXPrefs::DeleteKey(mapNumberKey);
    QXPrefs::DeleteKey(cachedStateKey);
    for (int node = 0; node < GameConstants::NUM_OF_NODES(); ++node) QXPrefs::DeleteKey(Text("OfflineScore_", node));
}
