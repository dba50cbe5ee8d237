#include "map/view/CurrentMapViewManager.h"

#include <utility>

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "engine/base/Text.h"
#include "engine/time/Clock.h"
#include "levels/MapArithmetic.h"
#include "map/MapViewManager.h"
#include "map/island/IslandSelector.h"
#include "map/island/LevelNode.h"
#include "map/view/PinchPan.h"
#include "ui/sound/MusicManager.h"

static const Registered<CurrentMapViewManager> registered("CurrentMapViewManager");

namespace {

constexpr float playZoom = 0.8f;

// A level stands aside where that shows more of the islands around it.
Vec2 Framed(Vec2 place) { return {place.x * 0.42f, place.y + 140}; }

int LevelIndexOf(int node) { return MapArithmetic::GetLevelNumberForMapNodeIndex(node) - 1; }

}  // namespace

void CurrentMapViewManager::Describe(Class<CurrentMapViewManager>& c) {
    c.Field("mapNumber", &CurrentMapViewManager::mapNumber);
    c.Field("layout", &CurrentMapViewManager::layout);
    c.Field("camera", &CurrentMapViewManager::camera);
    c.Field("islandsAnchor", &CurrentMapViewManager::islandsAnchor);
    c.Field("avatar", &CurrentMapViewManager::avatar);
    c.Field("nextMapButton", &CurrentMapViewManager::nextMapButton);
    c.Field("previousMapButton", &CurrentMapViewManager::previousMapButton);
    c.Handler("OnGoNextMapButtonMsg", &CurrentMapViewManager::OnGoNextMapButtonMsg);
    c.Handler("OnGoPreviousMapButtonMsg", &CurrentMapViewManager::OnGoPreviousMapButtonMsg);
}

// ---- the islands

void CurrentMapViewManager::OnStart() {
    camera->height = layout->HeightOf(mapNumber);
    MakeIslands();
    Arrive();
}

void CurrentMapViewManager::MakeIslands() {
    const auto plans = layout->IslandsOf(mapNumber);
    const int before = MapArithmetic::GetIslandsBeforeMap(mapNumber);
    for (int i = 0; i < std::ssize(plans); ++i) {
        const int island = before + i;
        Object& made = Object::CreateInactive(Text("Island", island + 1), islandsAnchor.Get());
        islandSelectors.push_back(&made.Add<IslandSelector>());
        islandSelectors.back()->Plan(plans[static_cast<std::size_t>(i)], island, WayOut(i));
    }
}

// In units of the island that the way leaves.
std::vector<Vec2> CurrentMapViewManager::WayOut(int island) const {
    const auto plans = layout->IslandsOf(mapNumber);
    const auto next = static_cast<std::size_t>(island) + 1;
    if (next >= plans.size()) return {};
    const Vec2 landing = plans[next].position + plans[next].nodes.front() - plans[next - 1].position;
    const int lastLevel = MapArithmetic::GetStartLevelIndexOfIsland(island + 1) - 1;
    const bool isGateBehind = mapNumber == 1 && lastLevel + 1 == MapArithmetic::GATE_NODE_INDEX;
    if (isGateBehind) return {layout->gate - plans[next - 1].position, landing};
    return {landing};
}

IslandSelector* CurrentMapViewManager::IslandOfLevel(int levelIndex) const {
    const int island =
        MapArithmetic::GetIslandIndexForLevel(levelIndex) - MapArithmetic::GetIslandsBeforeMap(mapNumber);
    return island >= 0 && island < std::ssize(islandSelectors) ? islandSelectors[static_cast<std::size_t>(island)]
                                                               : nullptr;
}

void CurrentMapViewManager::WakeWhatIsNear() {
    const Rect seen = camera->Seen();
    if (seen == lastSeen) return;
    lastSeen = seen;
    const Vec2 margin{0, seen.Size().y * 0.15f};
    const Rect near{seen.min - margin, seen.max + margin};
    for (IslandSelector* island : islandSelectors) island->SetNear(island->Area().Overlaps(near));
    ShowMapButtons();
}

void CurrentMapViewManager::OnUpdate() { WakeWhatIsNear(); }

// ---- other maps

void CurrentMapViewManager::ShowMapButtons() {
    constexpr float reach = 900;
    nextMapButton->SetActive(mapNumber < GameConstants::NUMBER_OF_MAPS && lastSeen.max.y > camera->height - reach);
    previousMapButton->SetActive(mapNumber > 1 && lastSeen.min.y < reach);
}

void CurrentMapViewManager::OnGoNextMapButtonMsg() { MapViewManager::Instance()->ShowMap(mapNumber + 1); }
void CurrentMapViewManager::OnGoPreviousMapButtonMsg() { MapViewManager::Instance()->ShowMap(mapNumber - 1); }

// ---- the player

void CurrentMapViewManager::OnEnable() {
    if (MusicManager* music = MusicManager::Find()) music->PlayMenuMusic(1);
    NotificationCenter::Post(NotificationType::ViewingMap);
    if (!islandSelectors.empty()) Arrive();
}

void CurrentMapViewManager::OnDisable() { StopAll(); }

// Progress is stored when the avatar has arrived: whoever leaves on the way sees it again.
void CurrentMapViewManager::Arrive() {
    MapProgress& progress = MapViewManager::Instance()->Progress();
    const int furthest = MapViewManager::Instance()->FurthestNode();
    const int level = LevelIndexOf(furthest);
    if (furthest > progress.LastUnlockedNodeIndex() && level > 0 && IslandOfLevel(level - 1)) {
        progress.UnlockUpTo(MapArithmetic::GetLeaderBoardIdForLevelIndex(level - 1));
        PlaceAvatar(progress.LastUnlockedNodeIndex());
        if (IslandOfLevel(level)) {
            Start(MoveToNextLevel(level - 1, level));
            return;
        }
    }
    if (furthest > progress.LastUnlockedNodeIndex()) {
        progress.UnlockUpTo(furthest);
        progress.SetNextLevelNodeIndexToPlay(furthest);
    }
    PlaceAvatar(progress.NextLevelNodeIndexToPlay());
    AutoShowLevelInfo(progress.NextLevelNodeIndexToPlay());
}

void CurrentMapViewManager::PlaceAvatar(int node) {
    const MapProgress& progress = MapViewManager::Instance()->Progress();
    const int avatarLevel = LevelIndexOf(progress.LastUnlockedNodeIndex());
    const IslandSelector* home = IslandOfLevel(avatarLevel);
    avatar->SetActive(home != nullptr);
    if (home) avatar->SetPosition(home->PlaceOf(avatarLevel));

    const int level = LevelIndexOf(node);
    const IslandSelector* island = level >= 0 ? IslandOfLevel(level) : nullptr;
    // Of a map that the player has left behind the end shows first.
    const Vec2 nearestEnd{0, MapArithmetic::GetMapForLevelIndex(level) > mapNumber ? camera->height : 0};
    camera->MoveInstantly(playZoom, island ? Framed(island->PlaceOf(level)) : nearestEnd);
    WakeWhatIsNear();
    for (IslandSelector* each : islandSelectors) each->Refresh();
}

Routine CurrentMapViewManager::MoveToNextLevel(int fromLevel, int toLevel) {
    IslandSelector* from = IslandOfLevel(fromLevel);
    IslandSelector* to = IslandOfLevel(toLevel);
    co_await Seconds(0.7);

    const bool isCrossing = from != to;
    const double time = isCrossing ? 2.2 : 1.1;
    camera->ZoomToPoint(playZoom, Framed(to->PlaceOf(toLevel)), static_cast<float>(time) + 0.3f);
    if (isCrossing) to->Reveal();
    const auto start = static_cast<float>(from->StopOf(fromLevel));
    const float end = isCrossing ? from->LastStop() : start + 1;
    for (double gone = 0; gone < time; gone += Clock::Delta()) {
        const auto share = static_cast<float>(gone / time);
        const float stop = Lerp(start, end, share * share * (3 - 2 * share));
        from->SetNear(true);
        from->SetReached(stop);
        avatar->SetPosition(from->PlaceOnWay(stop));
        co_await NextFrame();
    }
    avatar->SetPosition(to->PlaceOf(toLevel));

    const int node = MapArithmetic::GetLeaderBoardIdForLevelIndex(toLevel);
    MapProgress& progress = MapViewManager::Instance()->Progress();
    progress.UnlockUpTo(node);
    progress.SetNextLevelNodeIndexToPlay(node);
    for (IslandSelector* island : {from, to}) island->Refresh();
    if (LevelNode* reached = to->NodeOf(toLevel)) reached->Unlock();
    NotificationCenter::Post(NotificationType::RefreshMapNodes);
    co_await Seconds(0.6);
    AutoShowLevelInfo(node);
}

void CurrentMapViewManager::AutoShowLevelInfo(int node) {
    if (!std::exchange(MapViewManager::Instance()->shouldAutoShowLevelInfoScreen, false)) return;
    const auto show = [](int next) -> Routine {
        co_await Seconds(0.4);
        NotificationCenter::Post(NotificationType::UI_SelectedMapNode, next);
    };
    Start(show(node));
}
