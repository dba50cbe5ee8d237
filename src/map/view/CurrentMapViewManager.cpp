/*
 * Builds one map and keeps it running: its islands, the life in the sea, sounds, weather and the
 * buttons to the neighbouring maps. MakeIslands turns the plans of the layout into islands that
 * stay inactive until WakeWhatIsNear finds them near the view. OnUpdate calls it in each frame,
 * but it does its work only if the view differs from lastSeen. Whoever changes what stands on the
 * map therefore clears lastSeen. The last methods move the camera when a level or another map is
 * entered or left.
 */
#include "map/view/CurrentMapViewManager.h"

#include <algorithm>
#include <utility>

#include "core/App.h"
#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "engine/base/Text.h"
#include "engine/draw/Panel.h"
#include "engine/input/Input.h"
#include "engine/object/Template.h"
#include "levels/MapArithmetic.h"
#include "map/MapViewManager.h"
#include "map/PinchPan.h"
#include "map/avatars/MapAvatars.h"
#include "map/island/IslandSelector.h"
#include "map/life/HideMapWhenNotVisibleContainer.h"
#include "play/powerups/UIFreePowerupDialog.h"
#include "ui/screens/SceneFader.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/sound/MusicManager.h"
#include "ui/sound/SoundManager.h"

REGISTER(CurrentMapViewManager);

void CurrentMapViewManager::Describe(Class<CurrentMapViewManager>& c) {
    c.Field("mapNumber", &CurrentMapViewManager::mapNumber);
    c.Field("layout", &CurrentMapViewManager::layout);
    c.Field("camera", &CurrentMapViewManager::camera);
    c.Field("islandsAnchor", &CurrentMapViewManager::islandsAnchor);
    c.Field("avatars", &CurrentMapViewManager::avatars);
    c.Field("fog", &CurrentMapViewManager::fog);
    c.Field("endOfMap", &CurrentMapViewManager::endOfMap);
    c.Field("lifeAnchor", &CurrentMapViewManager::lifeAnchor);
    c.Field("nextMapButton", &CurrentMapViewManager::nextMapButton);
    c.Field("previousMapButton", &CurrentMapViewManager::previousMapButton);
    c.Handler("OnGoNextMapButtonMsg", &CurrentMapViewManager::OnGoNextMapButtonMsg);
    c.Handler("OnGoPreviousMapButtonMsg", &CurrentMapViewManager::OnGoPreviousMapButtonMsg);
}

// The order matters. MakeIslands also sets the height of the map, which MakeLife needs to know how
// far to go, and new islands may raise it before that. Arrive needs the islands to place the
// avatars, and ComeNear starts its flight last, or the instant move in Arrive would override it.
void CurrentMapViewManager::OnStart() {
    MakeIslands();
    TakeInNewIslands();
    MakeLife();
    Arrive();
    ComeNear();
}

// The menu's theme goes on, only softer.
static void PlayMapMusic() {
    if (MusicManager* music = MusicManager::Find()) music->PlayMenuMusic(1, 0.4f * music->menuMusicVolume);
}

void CurrentMapViewManager::OnEnable() {
    PlayMapMusic();
    using enum NotificationType;
    for (const auto type : {MapZoomedIn, MapZoomedOut}) {
        const Listener listener(this, &CurrentMapViewManager::PlayAmbience);
        // OnDisable leaves the listeners in place, so a map that is enabled again would otherwise
        // hear each message twice.
        if (!NotificationCenter::IsAlreadyRegistered(listener, type)) NotificationCenter::AddListener(listener, type);
    }
    PlayAmbience();
    NotificationCenter::Post(ViewingMap);
    // Before OnStart has made the islands there is nowhere to arrive, and OnStart does it itself.
    if (!islandSelectors.empty()) Arrive();
}

void CurrentMapViewManager::OnDisable() {
    StopAll();
    for (const auto sound : {SoundEvent::MapZoomedInAmbience, SoundEvent::MapZoomedOutAmbience, SoundEvent::Rain}) {
        SoundManager::Stop(sound, 1);
    }
    // The sound has just been stopped. If this stayed true, PlayWeather would see no change on the
    // next visit and leave a locked island without rain.
    isRaining = false;
}

void CurrentMapViewManager::OnUpdate() {
    Host().Get<Panel>()->isTouchable = MapViewManager::Instance()->isInFront;  // not while it slides aside
    constexpr int islandsInFrame = 2;                                          // to put one together takes a while
    WakeWhatIsNear(islandsInFrame);
    PlayWeather();
    if (!App::isDeveloperBuild || UIScreenBase::NumOfDialogs() > 0) return;
    if (Input::WasKeyPressed("G")) SkipLevel();
    if (Input::WasKeyPressed("J")) UIFreePowerupDialog::GiveForRetention("bonus_joker_2");
}

// ---- the islands

void CurrentMapViewManager::MakeIslands() {
    // May be called again when islands are added, and makes only those that are missing. If three
    // stand and five are planned, the third is taken down, as it was planned without a successor,
    // and the third to fifth are made.
    const auto plans = layout->IslandsOf(mapNumber);
    const int before = MapArithmetic::GetIslandsBeforeMap(mapNumber);
    // From the island that was the last one no way led on.
    if (!islandSelectors.empty() && islandSelectors.size() < plans.size()) {
        islandSelectors.back()->Host().DestroyNow();
        islandSelectors.pop_back();
    }
    for (int i = static_cast<int>(islandSelectors.size()); i < std::ssize(plans); ++i) {
        const int island = before + i;
        const bool isLast = i + 1 == std::ssize(plans);
        // The first level of the next island, less one. If that next level has the index of the
        // gate, the gate of the first map belongs behind this island.
        const int lastLevel = MapArithmetic::GetStartLevelIndexOfIsland(island + 1) - 1;
        const bool isGateBehind = mapNumber == 1 && lastLevel + 1 == MapArithmetic::GATE_NODE_INDEX;
        // Inactive until it comes near, so that Plan has handed over its data before the island
        // first wakes.
        Object& made = Object::CreateInactive(Text("Island", island + 1), islandsAnchor.Get());
        islandSelectors.push_back(&made.Add<IslandSelector>());
        islandSelectors.back()->Plan(plans[static_cast<std::size_t>(i)], island,
                                     isLast ? nullptr : &plans[static_cast<std::size_t>(i) + 1],
                                     isGateBehind ? std::optional(layout->gate) : std::nullopt);
    }
    // Filled anew from all plans, as islands may have been added. The places go in level by level,
    // moved from the island's own coordinates to those of the map.
    avatars->levels.clear();
    for (const IslandPlan& plan : plans) {
        for (const Vec2 node : plan.nodes) avatars->levels.push_back(plan.position + node);
    }
    PlaceEndOfMap();
}

// The sea ends in the clouds behind the last island.
void CurrentMapViewManager::PlaceEndOfMap() {
    camera->height = layout->HeightOf(mapNumber);
    fog->SetPosition({0, camera->height});
    endOfMap->SetActive(false);
    endOfMap->SetActive(mapNumber == GameConstants::NUMBER_OF_MAPS);  // and reads its letter anew
    endOfMap->SetPosition({0, camera->height - 420});                 // on tablets, too, below the bag
    nextMapButton->SetPosition({0, camera->height - 300});
    // Makes WakeWhatIsNear look again even if the camera stands still, since islands and buttons
    // have changed.
    lastSeen = {};
}

// Islands are counted through all maps, the list only through this one: with 10 islands before
// this map, island 12 is entry 2. For a level on another map, or below zero, the answer is null,
// which callers have to expect.
IslandSelector* CurrentMapViewManager::IslandOfLevel(int levelIndex) const {
    const int island =
        MapArithmetic::GetIslandIndexForLevel(levelIndex) - MapArithmetic::GetIslandsBeforeMap(mapNumber);
    const bool isHere = levelIndex >= 0 && island >= 0 && island < std::ssize(islandSelectors);
    return isHere ? islandSelectors[static_cast<std::size_t>(island)].Get() : nullptr;
}

// Counted through all maps, and 0 if there are no islands yet.
int CurrentMapViewManager::CurrentVisibleIslandIndex() const {
    const Vec2 middle = camera->Seen().Center();
    const auto distance = [middle](const auto& island) { return (island->Host().Position() - middle).Length(); };
    const auto nearest = std::ranges::min_element(islandSelectors, {}, distance);
    return nearest == islandSelectors.end() ? 0 : (*nearest)->IslandNumber() - 1;
}

// At most mostIslands are woken in one call; those already awake or out of sight don't count.
// LookAt passes the number of all islands, so that none is missing after a jump of the camera.
void CurrentMapViewManager::WakeWhatIsNear(int mostIslands) {
    const Rect seen = camera->Seen();
    if (seen == lastSeen) return;
    lastSeen = seen;
    const Vec2 margin{0, seen.Size().y * 0.15f};
    const Rect near{seen.min - margin, seen.max + margin};
    for (const auto& island : islandSelectors) {
        const bool isNear = island->Area().Overlaps(near);
        const bool comesNear = isNear && !island->Host().IsActiveSelf();
        // If three come near at a limit of two, the third is put off and lastSeen cleared. In the
        // next frame the first two are already active, and the third has its turn. The count goes
        // down only for islands that come near.
        if (comesNear && mostIslands-- <= 0) {
            lastSeen = {};  // the others come with the next frames
        } else {
            island->SetNear(isNear);
        }
    }

    // Half a screen more above and below, so that things are there before they scroll into view.
    // The corners are turned from map into world coordinates.
    const Vec2 halfScreen{0, seen.Size().y * 0.5f};
    HideMapWhenNotVisibleContainer::ShowOnlyWithin(
        {camera->world->ToWorld(seen.min - halfScreen), camera->world->ToWorld(seen.max + halfScreen)});
    ShowMapButtons(seen);
}

// ---- what lives around them

// One stretch of sea after the other, each with its clouds, birds and sharks.
void CurrentMapViewManager::MakeLife() {
    constexpr float stretch = 1900;
    // The stretches stand at 700, 2600, 4500 and so on. Divided by 1900 and cut off these give 0,
    // 1, 2, and the odd ones are mirrored so that neighbours don't look alike.
    for (float height = 700; height < camera->height; height += stretch) {
        Object* made = Template::Make("map/SeaLife", lifeAnchor.Get());
        if (!made) return;
        const bool isMirrored = static_cast<int>(height / stretch) % 2 == 1;
        made->SetPosition({0, height});
        made->SetScale(Vec2{isMirrored ? -1.0f : 1.0f, 1});
        made->SetActive(true);
    }
    // The new life has yet to be shown or hidden by the view, also if the camera doesn't move.
    lastSeen = {};
}

void CurrentMapViewManager::PlayAmbience() {
    const bool isFar = camera->IsZoomedOut();
    SoundManager::Loop(isFar ? SoundEvent::MapZoomedOutAmbience : SoundEvent::MapZoomedInAmbience, 1);
    SoundManager::Stop(isFar ? SoundEvent::MapZoomedInAmbience : SoundEvent::MapZoomedOutAmbience, 1);
}

// It rains on whom nobody has come to yet.
void CurrentMapViewManager::PlayWeather() {
    // Without islands on a later map the difference is negative. The cast makes it a huge number,
    // which the comparison with the size then rejects.
    const auto index =
        static_cast<std::size_t>(CurrentVisibleIslandIndex() - MapArithmetic::GetIslandsBeforeMap(mapNumber));
    const bool isBad =
        !camera->IsZoomedOut() && index < islandSelectors.size() && islandSelectors[index]->IsIslandLocked();
    // Goes on only when the weather changes, or the sound would be started or stopped in each
    // frame.
    if (std::exchange(isRaining, isBad) == isBad) return;
    isBad ? SoundManager::Loop(SoundEvent::Rain, 2) : SoundManager::Stop(SoundEvent::Rain, 1);
}

// ---- other maps

void CurrentMapViewManager::ShowMapButtons(const Rect& seen) {
    const auto isSeen = [&seen](const Object& button) {
        return button.Position().y > seen.min.y && button.Position().y < seen.max.y;
    };
    // Needs a neighbouring map as well as a button in view, so the first map has no way back and
    // the last no way on.
    nextMapButton->SetActive(mapNumber < GameConstants::NUMBER_OF_MAPS && isSeen(*nextMapButton));
    previousMapButton->SetActive(mapNumber > 1 && isSeen(*previousMapButton));
}

void CurrentMapViewManager::OnGoNextMapButtonMsg() { MapViewManager::Instance()->TravelTo(mapNumber + 1); }
void CurrentMapViewManager::OnGoPreviousMapButtonMsg() { MapViewManager::Instance()->TravelTo(mapNumber - 1); }

// ---- through the clouds

namespace {

constexpr float stretchBetweenMaps = 420;

}  // namespace

void CurrentMapViewManager::FlyInto(int levelIndex) {
    const IslandSelector* island = IslandOfLevel(levelIndex);
    // A level that isn't on this map has no place here, so the camera flies into the middle of
    // what it sees.
    const Vec2 place = island ? island->PlaceOf(levelIndex) : camera->Seen().Center();
    camera->Pass({}, {.nearness = 1.5f}, place, SceneFader::FADE_TIME, Ease::easeInCubic);
}

void CurrentMapViewManager::ComeBack() {
    // Takes twice the fade time, so the camera is still settling when a fade of that length is
    // over.
    camera->Pass({.nearness = 1.3f}, {}, camera->Seen().Center(), 2 * SceneFader::FADE_TIME, Ease::easeOutCubic);
}

void CurrentMapViewManager::RunOut(bool upwards) {
    // RunOut and ComeIn have opposite signs on purpose. Upwards, the old map goes from 0 to -420
    // and the new one from 420 to 0, so both move the same way and look like one journey.
    const float rise = upwards ? -stretchBetweenMaps : stretchBetweenMaps;
    camera->Pass({}, {.rise = rise}, {}, SceneFader::FADE_TIME, Ease::easeInCubic);
}

void CurrentMapViewManager::ComeIn(bool upwards) {
    const float rise = upwards ? stretchBetweenMaps : -stretchBetweenMaps;
    camera->Pass({.rise = rise}, {}, {}, 0.6f, Ease::easeOutCubic);
}
