#include "map/MapViewManager.h"

#include <algorithm>

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "creatures/CreatureStage.h"
#include "engine/base/Text.h"
#include "engine/run/Scenes.h"
#include "levels/MapArithmetic.h"
#include "map/view/CurrentMapViewManager.h"
#include "play/launch/LevelLauncher.h"
#include "play/stats/StatsManager.h"
#include "ports/ModalDialogInfo.h"

static const Registered<MapViewManager> registered("MapViewManager");

void MapViewManager::OnBegin() {
    using enum NotificationType;
    CreatureStage::currentTribe = [] {
        const MapViewManager* maps = Find();
        return maps ? MapArithmetic::GetTribeOfMap(maps->progress.CurrentMapNumber()) : 1;
    };
    NotificationCenter::AddListener({this, &MapViewManager::OnGameWon}, GameWon);
    NotificationCenter::AddListener({this, &MapViewManager::OnSelectedMapNode}, UI_SelectedMapNode);
    NotificationCenter::AddListener({this, &MapViewManager::ShowWorkInProgress}, NotificationType::ShowWorkInProgress);
}

int MapViewManager::FurthestNode() const {
    const StatsManager* stats = StatsManager::Find();
    const int levelIndex = std::min(stats ? stats->NumOfLevelsCompleted() : 0, GameConstants::NUM_OF_LEVELS - 1);
    return std::max(progress.LastUnlockedNodeIndex(), MapArithmetic::GetLeaderBoardIdForLevelIndex(levelIndex));
}

void MapViewManager::OnSelectedMapNode(const Notification& note) {
    progress.SetNextLevelNodeIndexToPlay(note.Get<int>());
}

void MapViewManager::OnGameWon() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    if (!launcher || launcher->CurrentLevelIndex() < 0) return;
    const int levelIndex = launcher->CurrentLevelIndex();
    const int node = MapArithmetic::GetLeaderBoardIdForLevelIndex(levelIndex);
    progress.RecordWin(node, [](int id) {
        const StatsManager* stats = StatsManager::Find();
        return stats ? stats->GetBestScoreForLeaderBoard(id) : 0;
    });
    progress.SetNextLevelNodeIndexToPlay(MapArithmetic::GetLeaderBoardIdForLevelIndex(levelIndex + 1));
    const int map = progress.CurrentMapNumber();
    if (MapArithmetic::IsLastLevelOfMap(levelIndex, map) && map < GameConstants::NUMBER_OF_MAPS) {
        progress.SetCurrentMapNumber(map + 1);
    }
}

// ---- the map's scene

void MapViewManager::LoadCurrentMap() {
    const int map = std::clamp(progress.CurrentMapNumber(), 1, GameConstants::NUMBER_OF_MAPS);
    if (view && view->mapNumber != map) UnloadCurrentMap();
    if (view) return view->Host().SetActive(true);
    if (Object* scene = Scenes::Add(Text("Map", map, "Scene"))) {
        view = scene->GetInChildren<CurrentMapViewManager>(Search::All);
        NotificationCenter::Post(NotificationType::MapLoaded);
    }
}

void MapViewManager::UnloadCurrentMap() {
    view->Host().SetActive(false);  // it is not drawn again on its way out
    Scenes::Unload(Text("Map", view->mapNumber, "Scene"));
    view = nullptr;
}

void MapViewManager::ShowMap(int mapNumber) {
    if (mapNumber < 1 || mapNumber > GameConstants::NUMBER_OF_MAPS) return;
    progress.SetCurrentMapNumber(mapNumber);
    LoadCurrentMap();
}

void MapViewManager::HideCurrentMap() {
    if (view) view->Host().SetActive(false);
}

void MapViewManager::ShowWorkInProgress() {
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "map.noMoreLevels.title", .textKey = "map.noMoreLevels.text"});
}
