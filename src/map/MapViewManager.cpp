/*
 * Holds the player's place on the maps and the one map scene that is loaded, if there is one. A
 * choice of level travels as a UI_SelectedMapNode notification, which also comes back here to
 * record the next level; a won game then moves the progress on without touching the scene. Showing
 * a map means setting the current map number first and then calling LoadCurrentMap, which keeps,
 * swaps or loads the scene to match. The scene handle is empty while no map is loaded, so most
 * calls test it before use.
 */
#include "map/MapViewManager.h"

#include <algorithm>

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "creatures/CreatureStage.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/run/Scenes.h"
#include "levels/MapArithmetic.h"
#include "map/CardBackdrop.h"
#include "map/LevelScenery.h"
#include "map/MapScene.h"
#include "play/endless/EndlessModeManager.h"
#include "play/features/LevelMapManager.h"
#include "play/features/WindowsManager.h"
#include "play/launch/Feature.h"
#include "play/launch/LevelLauncher.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/ScorePort.h"
#include "ports/SocialPort.h"
#include "ui/screens/SceneFader.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(MapViewManager);

namespace {

// Handed to the progress as its way to look up scores; without a StatsManager each node counts as
// 0.
int BestScore(int node) {
    const StatsManager* stats = StatsManager::Find();
    return stats ? stats->GetBestScoreForLeaderBoard(node) : 0;
}

}  // namespace

void MapViewManager::OnBegin() {
    using enum NotificationType;
    // The instance is looked up at each call and not captured, so the hook still answers, with
    // tribe 1, once the manager is gone.
    CreatureStage::currentTribe = [] {
        const MapViewManager* maps = Find();
        return maps ? MapArithmetic::GetTribeOfMap(maps->progress.CurrentMapNumber()) : 1;
    };
    NotificationCenter::AddListener({this, &MapViewManager::OnGameWon}, GameWon);
    NotificationCenter::AddListener({this, &MapViewManager::OnSelectedMapNode}, UI_SelectedMapNode);
    NotificationCenter::AddListener({this, &MapViewManager::ShowWorkInProgress}, NotificationType::ShowWorkInProgress);
    // The cached friends fill the map until an answer from the server replaces them.
    friends = progress.CachedStatus().friends;
    Port<MapPort>::Register(this);
}

void MapViewManager::OnStart() { progress.ReturnToFurthest(StatsManager::NumOfLevelsCompleted()); }

void MapViewManager::OnDestroy() {
    // A surplus instance must not take the port away from the one that is registered.
    if (IsTheInstance()) Port<MapPort>::Register(nullptr);
}

int MapViewManager::FurthestNode() const {
    // The number of completed levels is also the zero-based index of the next one: after 41 wins,
    // index 41 is level 42. When all are won it is held at the last level.
    const int levelIndex = std::min(StatsManager::NumOfLevelsCompleted(), GameConstants::NUM_OF_LEVELS - 1);
    return std::max(progress.LastUnlockedNodeIndex(), MapArithmetic::GetLeaderBoardIdForLevelIndex(levelIndex));
}

bool MapViewManager::IsLastUnlockedLevel_LateMapUpdate() const {
    const StatsManager* stats = StatsManager::Find();
    const int next = MapArithmetic::GetLevelNumberForMapNodeIndex(progress.NextLevelNodeIndexToPlay());
    // Level numbers start at 1, so with 41 levels completed the newest is number 42.
    return isPlayingRandomLevel || (stats && next == stats->NumOfLevelsCompleted() + 1);
}

void MapViewManager::ChooseLevel(int node, bool isRandom) {
    // Set before the notification goes out, because OnSelectedMapNode reads it to decide whether
    // the choice moves the next level.
    isPlayingRandomLevel = isRandom;
    if (LevelMapManager* levels = LevelMapManager::Find()) levels->calledFromMap = true;
    NotificationCenter::Post(NotificationType::UI_SelectedMapNode, node);
}

void MapViewManager::ThrowDie() {
    constexpr int firstNode = 150;  // the easy ones are no fun any more
    ChooseLevel(firstNode + Random::Below(GameConstants::NUM_OF_LEVELS - firstNode), true);
}

// The newest, wherever he has replayed levels or looked around: events count no other.
void MapViewManager::ChooseLevelToPlay() {
    const int levelsCompleted = StatsManager::NumOfLevelsCompleted();
    // With every level won there is no newest one left, so the die chooses.
    if (levelsCompleted >= GameConstants::NUM_OF_LEVELS) return ThrowDie();
    const int map = MapArithmetic::GetMapForLevelIndex(levelsCompleted);
    // The map changes before the level is chosen, and a map that is already current is not loaded
    // again.
    if (map != progress.CurrentMapNumber()) ShowMap(map);
    ChooseLevel(FurthestNode());
}

void MapViewManager::OnSelectedMapNode(const Notification& note) {
    // Levels from the die and from endless mode leave the next level to play where it was.
    if (isPlayingRandomLevel || EndlessModeManager::IsPlayingEndlessMode()) return;
    progress.SetNextLevelNodeIndexToPlay(note.Get<int>());
}

void MapViewManager::OnGameWon() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    // A negative index stands for no level, and a win in a level from the die does not move the
    // player.
    if (!launcher || launcher->CurrentLevelIndex() < 0 || isPlayingRandomLevel) return;
    const int levelIndex = launcher->CurrentLevelIndex();
    const int node = MapArithmetic::GetLeaderBoardIdForLevelIndex(levelIndex);
    progress.RecordWin(node, BestScore);
    // The level just before the gate opens it at once, without a step by the player.
    if (node + 1 == MapArithmetic::GATE_NODE_INDEX) OpenGate();
    // The next node is found through the level index and not as node + 1, which would land on the
    // gate. With the gate at node 50, a win at node 49 leads to node 51.
    progress.SetNextLevelNodeIndexToPlay(MapArithmetic::GetLeaderBoardIdForLevelIndex(levelIndex + 1));
    const int map = progress.CurrentMapNumber();
    // A win moves on to the next map when it is the last level of the current one. The last map
    // has no successor and stays. The scene follows when LoadCurrentMap is next called.
    if (MapArithmetic::IsLastLevelOfMap(levelIndex, map) && map < GameConstants::NUMBER_OF_MAPS) {
        progress.SetCurrentMapNumber(map + 1);
    }
}

// The game server counts the gate like a level with a score of its own.
void MapViewManager::OpenGate() {
    constexpr int score = 3;
    constexpr int gate = MapArithmetic::GATE_NODE_INDEX;
    if (StatsManager* stats = StatsManager::Find()) stats->SetBestScoreForLeaderBoard(gate, score);
    Port<ScorePort>::Get().SaveOfflineScore(gate, score);
    Port<ScorePort>::Get().PushOfflineScoresToServer();
    // Comes after the score is stored, since BestScore reads it back from the StatsManager.
    progress.ForceGateUnlock(BestScore);
}

void MapViewManager::Meet(const std::vector<FriendMapPosition>& known) {
    friends = known;
    for (const FriendMapPosition& each : friends) {
        // Lets the social port find a friend's server id by the facebookId; friends without one
        // are still kept in the list.
        if (!each.facebookId.empty()) Port<SocialPort>::Get().MapFacebookIdToServerId(each.facebookId, each.id);
    }
}

void MapViewManager::ResetForNewPlayer() {
    progress.ResetForNewPlayer();
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 0);
    isPlayingRandomLevel = false;
    friends.clear();
    // Progress and friends are reset in any case; the rest is for a map that is already running.
    if (!view || !view->IsRunning()) return;
    // The reset may have changed the current map, so the scene is matched to it before the
    // progress is drawn. This may replace the view.
    LoadCurrentMap();
    view->ShowProgress(true);
}

// ---- the map's scene

void MapViewManager::LoadCurrentMap() {
    // The stored number is held within the maps that exist, as it becomes part of a scene's name.
    const int map = std::clamp(progress.CurrentMapNumber(), 1, GameConstants::NUMBER_OF_MAPS);
    // A scene of another map goes first; one of the same map is kept and just switched on again
    // below.
    if (view && view->MapNumber() != map) UnloadCurrentMap();
    if (view) {
        view->Host().SetActive(true);
        view->ComeBack();
    } else if (Object* scene = Scenes::Add(Text("Map", map, "Scene"))) {
        view = scene->GetInChildren<MapScene>(Search::All);
        // Posted for a freshly added scene, not for one that comes back from hiding.
        NotificationCenter::Post(NotificationType::MapLoaded);
    }
    NotificationCenter::Post(NotificationType::RestoredAtlases);  // whoever left a level in the dark may light up
}

// Needs a loaded view. The scene's name is built from the view's map number, so the handle is
// cleared last.
void MapViewManager::UnloadCurrentMap() {
    view->Host().SetActive(false);  // it is not drawn again on its way out
    Scenes::Unload(Text("Map", view->MapNumber(), "Scene"));
    view = nullptr;
}

void MapViewManager::ShowMap(int mapNumber) {
    // Numbers outside the existing maps are ignored, and neither progress nor scene changes.
    if (mapNumber < 1 || mapNumber > GameConstants::NUMBER_OF_MAPS) return;
    if (WindowsManager* windows = WindowsManager::Find()) windows->SetNotComingFromGame();
    progress.SetCurrentMapNumber(mapNumber);
    LoadCurrentMap();
}

void MapViewManager::TravelTo(int mapNumber) {
    SceneFader* clouds = SceneFader::Find();
    // Without clouds, or without a map to leave, the change is a plain cut.
    if (!clouds || !view) return ShowMap(mapNumber);
    const bool isUpwards = mapNumber > view->MapNumber();
    // Both directions cross the same border, below the higher of the two maps. If 12 islands lie
    // before map 3, the way up from map 2 takes the colours of island 12, the first of map 3, and
    // the way down those of island 11, the last of map 2.
    const int firstAbove = MapArithmetic::GetIslandsBeforeMap(std::max(mapNumber, view->MapNumber()));
    TintClouds(isUpwards ? firstAbove : firstAbove - 1);
    view->RunOut(isUpwards);
    clouds->FadeToBlack([this, clouds, mapNumber, isUpwards] {
        // The swap happens behind the closed clouds. ShowMap may replace the view, so ComeIn goes
        // to whatever is loaded afterwards; after a number out of range that is the old map.
        ShowMap(mapNumber);
        if (view) view->ComeIn(isUpwards);
        clouds->FadeToScene();
    });
}

void MapViewManager::FlyIntoLevel() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    // Without a launcher, or with no level chosen, the first level stands in.
    const int levelIndex = launcher ? std::max(launcher->CurrentLevelIndex(), 0) : 0;
    TintClouds(MapArithmetic::GetIslandIndexForLevel(levelIndex));
    if (view && view->Host().IsActive()) view->FlyInto(levelIndex);
}

void MapViewManager::TintClouds(int island) {
    SceneFader* fader = SceneFader::Find();
    const auto* scenery = World::FindFirst<LevelScenery>();
    if (!fader || !scenery) return;
    const SceneryColors& colors = scenery->ColorsOf(island);
    // The sky is mixed from two fifths of its own colour and three fifths of the clouds': a
    // channel of 0.5 against 1.0 gives 0.8.
    fader->SetSky(Lerp(colors.sky[1], colors.clouds, 0.6f), colors.clouds);
}

// The scene stays loaded, so LoadCurrentMap can bring it back without adding it again.
void MapViewManager::HideCurrentMap() {
    if (view) view->Host().SetActive(false);
}

void MapViewManager::ShowWorkInProgress() {
    std::string text = Localization::Get("map.noMoreLevels.text");
    // While events are running, a second paragraph is put below the usual text.
    if (!RunningEvents().empty()) {
        text = Format("{0}\n\n{1}", {text, Localization::Get("map.noMoreLevels.textForTreasureHunt")});
    }
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "map.noMoreLevels.title",
                                             .textKey = StringExtension::ArabicFix(text),
                                             .onOk = [] { Analytics::Get().SendEvent("Work In Progress"); }});
}

int MapViewManager::CurrentVisibleIslandIndex() const { return view ? view->CurrentVisibleIslandIndex() : 0; }

void MapViewManager::OnZoomOutButtonClicked() {
    if (view) view->ZoomOut();
}

void MapViewManager::OnZoomInButtonClicked() {
    if (view) view->ZoomIn();
}

// True tells the caller that the call was used up by zooming in; a hidden map or one already near
// gives false.
bool MapViewManager::ComeNearer() {
    if (!view || !view->Host().IsActive() || !view->IsZoomedOut()) return false;
    view->ZoomIn();
    return true;
}

void MapViewManager::ReturnToNextLevel() {
    if (!view) return;
    const int level = MapArithmetic::GetLevelNumberForMapNodeIndex(progress.NextLevelNodeIndexToPlay()) - 1;
    const int map = std::clamp(MapArithmetic::GetMapForLevelIndex(level), 1, GameConstants::NUMBER_OF_MAPS);
    // On the right map the view moves by itself; otherwise the way leads through the clouds.
    view->MapNumber() == map ? view->ReturnToNextLevel() : TravelTo(map);
}

void MapViewManager::ShowChanges(bool hasPlayerMoved) {
    if (view) view->ShowProgress(hasPlayerMoved);
}

// Without a map the islands wait: the next one that opens reveals them. A map that an update brought before comes with
// it.
void MapViewManager::RevealAnyNewIslands() {
    if (!view) return;
    // Held to the last map as in LoadCurrentMap, so that both agree on which map is current.
    if (view->MapNumber() == std::min(progress.CurrentMapNumber(), GameConstants::NUMBER_OF_MAPS)) {
        view->RevealAnyNewIslands();
    } else if (view->Host().IsActiveSelf()) {
        LoadCurrentMap();
    }
}

// ---- after a level

bool MapViewManager::HasPlayerArrived() const { return view && view->HasPlayerArrived(); }

bool MapViewManager::ChooseNextLevel() {
    if (isPlayingRandomLevel) return false;
    const LevelLauncher* launcher = LevelLauncher::Find();
    // After the very last level there is none to choose: the player gets the message instead, and
    // the caller gets false.
    if (launcher && launcher->CurrentLevelIndex() + 1 == GameConstants::NUM_OF_LEVELS) {
        NotificationCenter::Post(NotificationType::ShowWorkInProgress);
        return false;
    }
    // OnGameWon has already moved the next node on, so this chooses the level after the one just
    // won.
    NotificationCenter::Post(NotificationType::UI_SelectedMapNode, progress.NextLevelNodeIndexToPlay());
    return true;
}

void MapViewManager::ShowIsland(Object& place, int island) {
    const auto* scenery = World::FindFirst<LevelScenery>();
    if (!scenery) return;
    auto* picture = place.GetInChildren<CardBackdrop>(Search::All);
    // The backdrop is made once for a place and reused afterwards, so repeated calls just change
    // its island.
    if (!picture) {
        Object* made = Template::Make("collection/Backdrop", &place);
        if (!made) return;
        made->SetActive(true);
        picture = made->Get<CardBackdrop>();
    }
    picture->Show(*scenery, island, false);
}
