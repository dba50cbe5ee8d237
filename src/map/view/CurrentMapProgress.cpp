// How the map moves on: to the next level after a won one, to the next island, and to islands that an update brings.
#include <algorithm>
#include <utility>

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "engine/base/Text.h"
#include "engine/time/Clock.h"
#include "levels/MapArithmetic.h"
#include "map/MapSync.h"
#include "map/MapViewManager.h"
#include "map/PinchPan.h"
#include "map/avatars/MapAvatars.h"
#include "map/island/IslandSelector.h"
#include "map/island/LevelNode.h"
#include "map/view/CurrentMapViewManager.h"
#include "player/levels/LevelsManager.h"
#include "player/stats/StatsManager.h"
#include "ports/ModalDialogInfo.h"
#include "ui/screens/DialogProtocol.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/CountedText.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

namespace {

// Who has come to the gate stands at the level before it.
int LevelIndexOf(int node) {
    return MapArithmetic::GetLevelNumberForMapNodeIndex(node == MapArithmetic::GATE_NODE_INDEX ? node - 1 : node) - 1;
}

// What no screen has room for lies in the middle.
float Within(float wanted, float low, float high) {
    return low < high ? std::clamp(wanted, low, high) : (low + high) / 2;
}

}  // namespace

// Progress is stored when the avatar has arrived: whoever leaves on the way sees it again.
void CurrentMapViewManager::Arrive() {
    TakeInNewIslands();
    MapProgress& progress = MapViewManager::Instance()->Progress();
    const int furthest = MapViewManager::Instance()->FurthestNode();
    const int level = LevelIndexOf(furthest);
    const bool isNew = furthest > progress.LastUnlockedNodeIndex();
    isTravelling = isNew && level > 0 && IslandOfLevel(level - 1) && IslandOfLevel(level);
    progress.UnlockUpTo(isTravelling ? MapArithmetic::GetLeaderBoardIdForLevelIndex(level - 1) : furthest);
    if (isNew) progress.SetNextLevelNodeIndexToPlay(progress.LastUnlockedNodeIndex());

    PlaceAvatars();
    LookAt(progress.NextLevelNodeIndexToPlay());
    for (const auto& each : islandSelectors) each->Refresh();
    if (isTravelling) {
        Start(MoveToNextLevel(level - 1, level));
        return;
    }
    MapSync::Instance()->QueryServer();
}

// Who travels arrives with all that is new.
void CurrentMapViewManager::ShowProgress(bool hasPlayerMoved) {
    if (!IsAtRest()) return;
    PlaceAvatars();
    if (hasPlayerMoved) LookAt(MapViewManager::Instance()->Progress().NextLevelNodeIndexToPlay());
    for (const auto& each : islandSelectors) each->Refresh();
}

std::optional<Vec2> CurrentMapViewManager::PlaceOfNode(int node) const {
    const int level = LevelIndexOf(node);
    const IslandSelector* island = IslandOfLevel(level);
    return island ? std::optional(island->PlaceOf(level)) : std::nullopt;
}

void CurrentMapViewManager::PlaceAvatars() {
    const auto home = PlaceOfNode(MapViewManager::Instance()->Progress().LastUnlockedNodeIndex());
    AvatarRepresentation& player = avatars->Player();
    player.Host().SetActive(home.has_value());
    if (home) player.SetLocalPositionAndCheckForFlipping(*home);
    avatars->ShowFriends(MapViewManager::Instance()->Friends(), [this](int node) { return PlaceOfNode(node); });
}

// The whole island, as near as it fits, and the level to play clear of the signs at both sides. What room is left
// shows the islands around it.
CurrentMapViewManager::View CurrentMapViewManager::ViewOf(Vec2 place, int levelIndex) const {
    constexpr float beside = 250, header = 250, underLevel = 190, shallows = 80;
    constexpr float shore = 110;  // no level lies nearer to the sea
    const IslandSelector* island = IslandOfLevel(levelIndex);
    if (!island) return {playZoom, place};
    const Rect land = island->Land();
    const Vec2 halfFrame = camera->Seen().Size() * (camera->Zoom() / 2);
    const float zoom = std::min(playZoom, (2 * halfFrame.x - beside) / (land.Size().x - shore));

    const float halfWidth = (halfFrame.x - shallows) / zoom, free = (halfFrame.x - beside) / zoom;
    const float across = Within(0, land.max.x - halfWidth, land.min.x + halfWidth);
    const float lowest = land.max.y - (halfFrame.y - header) / zoom;
    const float highest = island->FootOfName() + (halfFrame.y - camera->footer) / zoom;
    return {zoom, {Within(across, place.x - free, place.x + free), Within(place.y + underLevel, lowest, highest)}};
}

// Of a map that the player has left behind the end shows first, also before an update has brought the way on.
void CurrentMapViewManager::LookAt(int node) {
    const auto place = PlaceOfNode(node);
    const bool isBehind =
        MapArithmetic::GetIslandIndexForLevel(LevelIndexOf(node)) >= islandSelectors.back()->IslandNumber();
    const View view = place ? ViewOf(*place, LevelIndexOf(node)) : View{playZoom, {0, isBehind ? camera->height : 0}};
    camera->MoveInstantly(view.zoom, view.middle);
    WakeWhatIsNear(static_cast<int>(islandSelectors.size()));
}

// Whoever opens a map sees where its islands lie, and then the level to play.
void CurrentMapViewManager::ComeNear() {
    const int node = MapViewManager::Instance()->Progress().NextLevelNodeIndexToPlay();
    const auto place = PlaceOfNode(node);
    if (!place) return;
    const View view = ViewOf(*place, LevelIndexOf(node));
    camera->MoveInstantly(farZoom, view.middle);
    camera->ZoomToPoint(view.zoom, view.middle, 3);
}

bool CurrentMapViewManager::IsZoomedOut() const { return camera->IsZoomedOut(); }
void CurrentMapViewManager::ZoomOut() { camera->ZoomToPoint(farZoom, camera->Seen().Center(), 0.5f); }

// Back to the level to play, or nearer to islands that the player has gone to see.
void CurrentMapViewManager::ZoomIn() {
    const auto next = PlaceOfNode(MapViewManager::Instance()->Progress().NextLevelNodeIndexToPlay());
    if (next && camera->Seen().Contains(*next)) return ReturnToNextLevel();
    camera->ZoomToPoint(playZoom, camera->Seen().Center(), 0.5f);
}

void CurrentMapViewManager::ReturnToNextLevel() {
    const int node = MapViewManager::Instance()->Progress().NextLevelNodeIndexToPlay();
    const auto place = PlaceOfNode(node);
    if (!place || !IsAtRest()) return;
    const View view = ViewOf(*place, LevelIndexOf(node));
    camera->ZoomToPoint(view.zoom, view.middle, 0.5f);
}

// ---- after a won level

// For whoever builds the game: as if the newest level were won.
void CurrentMapViewManager::SkipLevel() {
    if (!IsAtRest()) return;
    const int completed = StatsManager::Instance()->NumOfLevelsCompleted();
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted,
                             std::min(completed + 1, GameConstants::NUM_OF_LEVELS));
    Arrive();
}

Routine CurrentMapViewManager::WalkOn(IslandSelector* island, float from, float to, double time) {
    for (double gone = 0; gone < time; gone += Clock::Delta()) {
        const auto share = static_cast<float>(gone / time);
        const float stop = Lerp(from, to, share * share * (3 - 2 * share));
        island->SetReached(stop);
        avatars->Player().Host().SetPosition(island->PlaceOnWay(stop));
        co_await NextFrame();
    }
}

// In hops, from one stepping place to the next.
Routine CurrentMapViewManager::CrossToNextIsland(IslandSelector* from, Vec2 landing) {
    from->UncoverPathToNextIsland(false);
    co_await Seconds(0.5);
    std::vector<Vec2> places = from->StepsToNextIsland();
    places.push_back(landing);
    // Whoever logs out on the way gets another avatar.
    const auto player = [this]() -> Object& { return avatars->Player().Host(); };
    for (const Vec2 place : places) {
        const Vec2 start = player().Position();
        const double time = 0.26 + 0.0004 * (place - start).Length();
        SoundManager::Play(SoundEvent::Animation_JumpUp);
        for (double gone = 0; gone < time; gone += Clock::Delta()) {
            const auto share = static_cast<float>(gone / time);
            player().SetPosition(Lerp(start, place, share) + Vec2{0, 150 * share * (1 - share)});
            co_await NextFrame();
        }
        player().SetPosition(place);
    }
}

Routine CurrentMapViewManager::MoveToNextLevel(int fromLevel, int toLevel) {
    IslandSelector* from = IslandOfLevel(fromLevel);
    IslandSelector* to = IslandOfLevel(toLevel);
    const Vec2 landing = to->PlaceOf(toLevel);
    do co_await Seconds(0.4);
    while (ScreenStack::IsAnyOpen());

    const View view = ViewOf(landing, toLevel);
    if (from == to) {
        camera->ZoomToPoint(view.zoom, view.middle, 1.4f);
        const auto start = static_cast<float>(from->StopOf(fromLevel));
        co_await WalkOn(from, start, start + 1, 1.1);
    } else {
        camera->ZoomToPoint(view.zoom, view.middle, 2.6f);
        to->Reveal();
        SoundManager::Play(SoundEvent::TreesOpening);
        co_await CrossToNextIsland(from, landing);
    }
    avatars->Player().SetLocalPositionAndCheckForFlipping(landing);

    const int node = MapArithmetic::GetLeaderBoardIdForLevelIndex(toLevel);
    MapProgress& progress = MapViewManager::Instance()->Progress();
    progress.UnlockUpTo(node);
    progress.SetNextLevelNodeIndexToPlay(node);
    isTravelling = false;
    for (IslandSelector* island : {from, to}) island->Refresh();
    if (LevelNode* reached = to->NodeOf(toLevel)) reached->Unlock();
    SoundManager::Play(SoundEvent::SpecialTileAppear);
    NotificationCenter::Post(NotificationType::RefreshMapNodes);
    if (from == to || (toLevel != 5 && toLevel != 15)) co_return;
    co_await Seconds(0.5);
    NotificationCenter::Post(NotificationType::TriggerRateGamePopup);
}

bool CurrentMapViewManager::HasPlayerArrived() const { return IsAtRest() && !camera->IsFlying(); }

// ---- after an update

// Whoever has waited for them goes on at once; nobody else is called away from where he looks.
void CurrentMapViewManager::RevealAnyNewIslands() {
    if (!IsAtRest()) return;
    const auto place = [this] { return PlaceOfNode(MapViewManager::Instance()->FurthestNode()); };
    const std::optional<Vec2> before = place();
    TakeInNewIslands();
    place() == before ? ShowProgress(false) : Arrive();
}

void CurrentMapViewManager::TakeInNewIslands() {
    LevelsManager& levels = LevelsManager::Instance();
    if (!std::exchange(levels.isUpdatedWithNewLevels, false)) return;
    RevealTillIsland(MapArithmetic::GetIslandIndexForLevel(levels.UpdatedNumOfLevels() - 1));
}

void CurrentMapViewManager::RevealTillIsland(int target) {
    LevelsManager& levels = LevelsManager::Instance();
    const int known = std::max(GameConstants::NUM_OF_LEVELS, levels.LastLevelsCount());  // some by an earlier update
    const int islands = std::min(target + 1, layout->MostIslands());
    GameConstants::NUM_OF_ISLANDS = islands;
    GameConstants::NUM_OF_LEVELS =
        std::min(levels.UpdatedNumOfLevels(), MapArithmetic::GetStartLevelIndexOfIsland(islands));
    MakeIslands();
    if (!levels.IsFirstTimeSeeingNewLevels()) return;
    levels.SetNewLevelsSeen();
    const int count = GameConstants::NUM_OF_LEVELS - known;
    if (count <= 0) return;  // the sea has no room for more islands
    const std::string first = std::to_string(known + 1);
    const std::string last = std::to_string(GameConstants::NUM_OF_LEVELS);
    const auto say = [](std::string_view textKey, std::initializer_list<std::string_view> values) {
        return StringExtension::ArabicFix(Format(Localization::Get(textKey), values));
    };
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = say(CountedKey("levelsAdded.title", count), {Text(count)}),
                                             .textKey = say("levelsAdded.text", {first, last})});
    SoundManager::Play(SoundEvent::Bombala);
}
