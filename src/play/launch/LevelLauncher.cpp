#include "play/launch/LevelLauncher.h"

#include <algorithm>

#include "board/words/WordMatcher.h"
#include "core/messages/NotificationCenter.h"
#include "creatures/CreatureStage.h"
#include "levels/LevelsManager.h"
#include "levels/MapArithmetic.h"
#include "play/board/LevelView.h"
#include "play/inventory/GameplaySettings.h"
#include "play/inventory/InventoryManager.h"
#include "play/stats/StatsManager.h"
#include "ui/text/Localization.h"

static const Registered<LevelLauncher> registered("LevelLauncher");

void LevelLauncher::OnBegin() {
    using enum NotificationType;
    CreatureStage::cardOfLevel = [] {
        const LevelLauncher* launcher = Find();
        return launcher ? MapArithmetic::GetMaskIndexForLevel(std::max(launcher->CurrentLevelIndex(), 0)) : 0;
    };
    NotificationCenter::AddListener({this, &LevelLauncher::OnSelectedMapNode}, UI_SelectedMapNode);
    NotificationCenter::AddListener({this, &LevelLauncher::OnLaunchLevel}, LaunchLevel);
    NotificationCenter::AddListener({this, &LevelLauncher::OnGameEnded}, GameWon);
    NotificationCenter::AddListener({this, &LevelLauncher::OnGameEnded}, GameLost);
    NotificationCenter::AddListener({this, &LevelLauncher::OnKillLevel}, KillLevel);
}

bool LevelLauncher::IsPlayingALevel() const {
    const LevelView* view = LevelView::Current();
    return view && view->Level();
}

void LevelLauncher::SelectLevel(int mapNode) {
    if (!MapArithmetic::IsMapNodeALevel(mapNode)) {
        levelIndex = -1;
        return;
    }
    levelIndex = MapArithmetic::GetLevelNumberForMapNodeIndex(mapNode) - 1;
    currentLevel = LevelsManager::Instance().GetLevel(levelIndex);
}

void LevelLauncher::OnLaunchLevel() {
    LevelView* view = LevelView::Current();
    if (!view || levelIndex < 0) return;
    lastPlay.reset();
    if (StatsManager* stats = StatsManager::Find()) stats->SetTotalPlays(stats->TotalPlays() + 1);

    LevelStart start{.level = &currentLevel, .language = Localization::Language(), .words = WordMatcher::Find()};
    if (const GameplaySettings* settings = GameplaySettings::Find()) start.settings = settings->level;
    if (const InventoryManager* inventory = InventoryManager::Find()) start.boosts = inventory->Equipped();
    view->Launch(start);
}

// A level that is given up was not decided by its rules: it counts as lost with what was reached.
void LevelLauncher::OnGameEnded() {
    const LevelView* view = LevelView::Current();
    const TilePuzzleController* level = view ? view->Level() : nullptr;
    if (!level || lastPlay) return;
    const StatsManager* stats = StatsManager::Find();
    lastPlay = {.levelIndex = levelIndex,
                .starsBefore = stats ? stats->GetLastGameStars() : 0,
                .level = currentLevel,
                .result = level->ending.Result().value_or(level->ending.Summary(false))};
    if (level->ending.Result()) Record(*lastPlay);
}

void LevelLauncher::Record(const PlayedLevel& play) {
    StatsManager* stats = StatsManager::Find();
    if (!stats) return;
    if (!play.result.won) return stats->IncrementLostLevel(play.levelIndex);
    stats->SetTotalWins(stats->TotalWins() + 1);
    stats->IncrementWonLevel(play.levelIndex);
    stats->CalculateCachedStarsForLevelWithScore(play.levelIndex, play.result.score);
    const int leaderBoard = MapArithmetic::GetLeaderBoardIdForLevelIndex(play.levelIndex);
    stats->SetBestScoreForLeaderBoard(leaderBoard, play.result.score);
}

void LevelLauncher::OnKillLevel() {
    if (!IsPlayingALevel()) return;
    NotificationCenter::Post(NotificationType::DespawnTiles);
    LevelView::Current()->Kill();
}
