/*
 * Tells events whether a level counts, both before it starts, from the launcher's current index,
 * and after it was played, from the record of that play.
 */
#include "events/LevelsThatCount.h"

#include "core/GameConstants.h"
#include "map/MapViewManager.h"
#include "play/board/LevelView.h"
#include "play/launch/LevelLauncher.h"
#include "player/stats/StatsManager.h"

namespace {

bool IsLastOrThrownByDice(int levelIndex) {
    const MapViewManager* map = MapViewManager::Find();
    return levelIndex + 1 == GameConstants::NUM_OF_LEVELS || (map && map->isPlayingRandomLevel);
}

// Of a level that is on, or begins now. Its levels are only scenery.
bool IsEndless() {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    return level ? level->start.isEndless : LevelLauncher::isEndless();
}

}  // namespace

bool DoesChosenLevelCount() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    if (!launcher || launcher->CurrentLevelIndex() < 0 || IsEndless()) return false;
    const int index = launcher->CurrentLevelIndex();
    // Indexes start at zero, so after 5 completed levels index 5 is the newest. A replay of index
    // 3 counts only when the dice chose it or it is the last level.
    return index == StatsManager::Instance()->NumOfLevelsCompleted() || IsLastOrThrownByDice(index);
}

bool DidLevelCount(const PlayedLevel& play) { return play.starsBefore == 0 || IsLastOrThrownByDice(play.levelIndex); }
