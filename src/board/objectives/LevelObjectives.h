// Counts how far the player is with each objective of a running level.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "levels/LevelTemplate.h"

class LevelListener;

struct ObjectiveProgress {
    const LevelObjective* objective;
    uint8_t actual = 0;
    int newTileCount = 0;   // since the last caged creature was sent
    int releasedCount = 0;  // caged creatures sent

    bool IsMet() const { return actual >= objective->targetValue; }
    int Remaining() const { return objective->targetValue - actual; }
};

class LevelObjectives {
  public:
    LevelObjectives(std::span<const LevelObjective> objectives, LevelListener& ownListener);

    void CountRemovedTile(TileColor color) { CountTile(LevelObjectiveType::RemoveColouredTiles, color); }
    void CountActivatedTile(LevelObjectiveType type, TileColor color) { CountTile(type, color); }
    void CountFreedCage();
    void CountWord(std::string_view word);
    bool CountNewTile();  // whether the next new tile shall be a caged creature

    bool AreAllMet() const;
    const std::vector<ObjectiveProgress>& All() const { return progress; }

    static bool DoesWordCount(const LevelObjective& objective, std::string_view word);

  private:
    void CountTile(LevelObjectiveType type, TileColor color);
    void Add(ObjectiveProgress& one);

    LevelListener& listener;
    std::vector<ObjectiveProgress> progress;
};
