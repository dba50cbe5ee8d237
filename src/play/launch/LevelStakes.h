// What the player would lose with the running level, besides a life.
#pragma once

#include "play/launch/LevelLauncher.h"
#include "player/stats/StatsManager.h"
#include "ports/CrewEventPort.h"
#include "ports/Port.h"
#include "ports/WinStreakPort.h"

namespace LevelStakes {

// A crew counts double what its player does at the first attempt.
inline bool IsFirstAttemptForCrew() {
    const CrewEventPort& crew = Port<CrewEventPort>::Get();
    if (!crew.IsActive() || !crew.CountsThisLevel()) return false;
    const StatsManager* stats = StatsManager::Find();
    const LevelLauncher* launcher = LevelLauncher::Find();
    return stats && launcher && stats->GetNumLostForLevel(launcher->CurrentLevelIndex()) == 0;
}

inline bool HasMoreThanALife() { return Port<WinStreakPort>::Get().IsAtStake() || IsFirstAttemptForCrew(); }

}  // namespace LevelStakes
