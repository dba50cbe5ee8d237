// The stored place of the player on the maps. Progress is never taken back, except for a new player.
#pragma once

#include "core/prefs/SecureValue.h"
#include "levels/MapStatus.h"

class MapProgress {
  public:
    // The furthest node that the player may play, and the one that the map shows as current.
    int LastUnlockedNodeIndex() const { return lastUnlockedNode.Value(); }
    int NextLevelNodeIndexToPlay() const { return nextNodeToPlay.Value(); }
    int LastUnlockedLevelNumber() const;
    void UnlockUpTo(int node);
    void SetNextLevelNodeIndexToPlay(int node);  // held at the last node there is
    // Wherever the player has replayed levels or looked around.
    void ReturnToFurthest(int levelsCompleted);

    int CurrentMapNumber() const;
    void SetCurrentMapNumber(int number);

    MapStatusData CachedStatus() const;
    void CacheStatus(const MapStatusData& status);

    // Scores of all nodes up to the won one are known afterwards; gaps are filled from the device's best.
    void RecordWin(int node, const BestScoreOfNode& best);

    // The gate is passed with the level before it, also when that is played again later.
    void ForceGateUnlock(const BestScoreOfNode& best);

    void ResetForNewPlayer();

  private:
    SecureIntValue lastUnlockedNode{"kq7Wm2xT#z9pLd", 48611, 19};
    SecureIntValue nextNodeToPlay{"Vb4nR8$yQe", 15485, 23};
};
