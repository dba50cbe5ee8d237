/*
 * Assembles an island on the map and keeps it in step with the player's progress. Plan comes first
 * and only stores data; the parts are built on the first SetNear(true), and afterwards the island
 * is merely switched on and off. Refresh reads the progress and sets path, mist, clouds, creature
 * and stars from it, while Reveal plays the opening of an island. The plan's places are relative
 * to the island, and what goes out to the map has plan.position added.
 */
#include "map/island/IslandSelector.h"

#include <algorithm>
#include <cstdio>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/base/Text.h"
#include "engine/draw/Panel.h"
#include "engine/object/Template.h"
#include "engine/text/Label.h"
#include "levels/MapArithmetic.h"
#include "map/MapViewManager.h"
#include "map/PinchPan.h"
#include "map/island/IslandCharacter.h"
#include "map/island/IslandGarden.h"
#include "map/island/IslandGround.h"
#include "map/island/IslandName.h"
#include "map/island/LevelNode.h"
#include "map/island/LockedIslandProp.h"
#include "map/island/MapPath.h"
#include "map/island/PathPart.h"
#include "map/life/FadeWidgetsController.h"
#include "player/stats/StatsManager.h"

REGISTER(IslandSelector);

namespace {

constexpr float belowShore = 34;   // the middle of the name
constexpr Vec2 aboveHill{0, 110};  // the middle of the landmark

}  // namespace

// next is a copy, so the caller's plan need not live on; a null newNext leaves next as it was.
void IslandSelector::Plan(const IslandPlan& newPlan, int newIsland, const IslandPlan* newNext,
                          std::optional<Vec2> newGate) {
    plan = newPlan;
    island = newIsland;
    firstLevel = MapArithmetic::GetStartLevelIndexOfIsland(island);
    if (newNext) next = *newNext;
    gate = newGate;
    Host().SetPosition(plan.position);
}

bool IslandSelector::IsIslandLocked() const {
    return MapArithmetic::GetLeaderBoardIdForLevelIndex(firstLevel) >
           MapViewManager::Instance()->Progress().LastUnlockedNodeIndex();
}

Rect IslandSelector::Area() const {
    const Vec2 reach = plan.size * 0.62f + Vec2{110, 180};
    return {plan.position - reach, plan.position + reach};
}

Vec2 IslandSelector::PlaceOf(int levelIndex) const {
    return plan.position + plan.nodes[static_cast<std::size_t>(StopOf(levelIndex))];
}

// The path exists only after Build, so this, LastStop and SetReached need an island that has been
// near once.
Vec2 IslandSelector::PlaceOnWay(float stop) const { return plan.position + path->At(stop); }
Rect IslandSelector::Land() const { return {plan.position - plan.size * 0.5f, plan.position + plan.size * 0.5f}; }

float IslandSelector::FootOfName() const {
    constexpr float stars = 96;
    return Land().min.y - belowShore - stars;
}

float IslandSelector::LastStop() const { return path->LastStop(); }

LevelNode* IslandSelector::NodeOf(int levelIndex) const {
    // A negative stop would turn into a huge index here and fail the same test as one past the
    // end. Before Build there are no nodes, and the answer is null.
    const auto stop = static_cast<std::size_t>(StopOf(levelIndex));
    return stop < nodes.size() ? nodes[stop].Get() : nullptr;
}

void IslandSelector::OnCreate() {
    for (const auto type : {NotificationType::MapZoomedIn, NotificationType::MapZoomedOut}) {
        NotificationCenter::AddListener({this, &IslandSelector::OnMapZoomed}, type);
    }
}

void IslandSelector::SetNear(bool isNear) {
    if (isNear == Host().IsActiveSelf()) return;
    if (isNear && !isBuilt) Build();
    Host().SetActive(isNear);
    // While inactive the island ignores changes of zoom, so the glow is brought up to date here.
    OnMapZoomed();
}

void IslandSelector::OnMapZoomed() {
    const PinchPan* camera = Host().GetInParents<PinchPan>();
    if (!Host().IsActive() || !glow || !camera) return;
    const int node = MapViewManager::Instance()->Progress().NextLevelNodeIndexToPlay();
    const int level = MapArithmetic::GetLevelNumberForMapNodeIndex(node) - 1;
    const bool isHome = MapArithmetic::GetIslandIndexForLevel(level) == island;
    // It glows only when zoomed out, and only on the island with the next level to play.
    camera->IsZoomedOut() && isHome ? glow->FadeIn() : glow->FadeOut();
}

// ---- what stands on it

Object& IslandSelector::MakeGroup(const char* name, int depth) {
    Object& group = Object::Create(name, &Host());
    group.Add<Panel>().depth = depth;
    return group;
}

void IslandSelector::Build() {
    // Set at the start because Refresh, called at the end, returns without it. The order between
    // matters: the ground must have its shape before the path asks for land, and steps and garden
    // need the finished path.
    isBuilt = true;
    ground = &MakeGroup("ground", 1).Add<IslandGround>();
    ground->Shape(plan);
    MakeGroup("shallows", 0).Add<IslandShallows>().island = *ground;

    MakeGlow();
    path = &MakeGroup("path", 2).Add<MapPath>();
    LeadPath();
    MakeSteps(MakeGroup("steps", 2));

    Object& life = MakeGroup("life", 3);
    garden = &life.Add<IslandGarden>();
    garden->Grow(plan, *ground, *path);
    creature = &life.Add<IslandCharacter>();
    creature->Settle(plan, island);
    MakeNodes(MakeGroup("nodes", 4));
    MakeName();
    clouds = &MakeGroup("clouds", 5).Add<LockedIslandProp>();
    clouds->Cover(plan.size, plan.IsLarge() ? plan.hill + aboveHill : plan.creature, IslandNumber());
    Refresh();
}

void IslandSelector::LeadPath() {
    std::vector<Vec2> stops = plan.nodes;
    // This moves the next island's places into this one's measure: if toNext is (1000, 500), a
    // first level at (-100, 20) there becomes the stop (900, 520) here.
    const Vec2 toNext = next ? next->position - plan.position : Vec2{};
    if (gate) stops.push_back(*gate - plan.position);
    if (next) stops.push_back(toNext + next->nodes.front());
    const auto isNextLand = next ? LandOf(*next) : [](Vec2) { return false; };
    const auto footingAt = [&](Vec2 place, bool isAway) {
        // Own land is asked first. Below, subtracting toNext turns the place into the next
        // island's measure, as LandOf was made from its plan.
        if (ground->IsLand(place)) return isAway && plan.IsLarge() ? Footing::Meadow : Footing::Path;
        return isNextLand(place - toNext) ? Footing::Path : Footing::Water;
    };
    path->Lead(stops, static_cast<int>(plan.nodes.size()), footingAt);
}

void IslandSelector::MakeNodes(Object& group) {
    for (std::size_t i = 0; i < plan.nodes.size(); ++i) {
        Object* made = Template::Make("map/LevelNode", &group);
        if (!made) return;
        const int levelIndex = firstLevel + static_cast<int>(i);
        char name[24];
        std::snprintf(name, sizeof name, "Level_%04d", levelIndex + 1);
        made->SetName(name);
        made->SetPosition(plan.nodes[i]);
        made->SetActive(true);
        nodes.push_back(made->Get<LevelNode>());
        nodes.back()->SetLevel(levelIndex);
    }
}

void IslandSelector::MakeName() {
    Object* banner = Template::Make("map/IslandName", &MakeGroup("name", 6));
    if (!banner) return;
    banner->SetPosition({0, plan.size.y * -0.5f - belowShore});
    // The number must be there before SetActive, since the banner prints it on being enabled.
    banner->Get<IslandName>()->islandNumber = IslandNumber();
    banner->Get<IslandName>()->land = Land();
    starsInfo = banner->GetInChildren<IslandStarsInfo>(Search::All);
    banner->SetActive(true);
}

void IslandSelector::MakeSteps(Object& group) {
    for (const Vec2 place : path->SteppingPlaces()) {
        Object* made = Template::Make("map/PathPart", &group);
        if (!made) return;
        made->SetPosition(place);
        made->Get<PathPart>()->Initialize();
        // Steps are not activated here; that is left to UncoverPathToNextIsland.
        steps.push_back(made);
    }
}

void IslandSelector::MakeGlow() {
    Object* made = Template::Make("map/IslandGlow", &MakeGroup("glow", 0));
    if (!made) return;
    made->SetScale(plan.size * 0.016f);
    made->SetActive(true);
    glow = made->Get<FadeWidgetsController>();
}

// ---- the player's progress

std::vector<Vec2> IslandSelector::StepsToNextIsland() const {
    std::vector<Vec2> places;
    for (const auto& step : steps) places.push_back(plan.position + step->Position());
    return places;
}

void IslandSelector::UncoverPathToNextIsland(bool immediately) {
    constexpr float time = 0.25f;
    float delay = 0;
    for (const auto& step : steps) {
        step->SetActive(true);
        step->SetScale(immediately ? 1.0f : 0.0f);
        if (immediately) continue;
        // The delay grows by the length of one tween, so each step starts when the one before has
        // finished: at 0, 0.25, 0.5 seconds.
        MyTween::ScaleTo(*step->Get<PathPart>(), {1, 1}, time, {.delay = delay, .ease = Ease::easeOutBack});
        delay += time;
    }
}

void IslandSelector::Refresh() {
    if (!isBuilt) return;
    const MapProgress& progress = MapViewManager::Instance()->Progress();
    const int newest = progress.LastUnlockedLevelNumber() - 1;
    const bool isLocked = IsIslandLocked();
    // This is the index after the island's last level. With firstLevel 20 and 10 nodes it is 30:
    // newest 24 puts the path at stop 4, newest 30 at its last stop. 30 completed levels free the
    // creature even if the next island is still closed.
    const int end = firstLevel + static_cast<int>(plan.nodes.size());
    const bool isLeft = newest >= end;
    const bool isFreed = isLeft || StatsManager::NumOfLevelsCompleted() >= end;

    for (const auto& node : nodes) node->Refresh();
    path->reached = isLeft ? path->LastStop() : static_cast<float>(newest - firstLevel);
    if (isLeft) UncoverPathToNextIsland(true);
    OnMapZoomed();
    SetMist(isLocked ? 1 : 0);
    clouds->SetLocked(isLocked);
    creature->Show(isFreed, isLocked);
    if (starsInfo) starsInfo->Show(island);
}

void IslandSelector::SetMist(float mist) {
    ground->mist = mist;
    garden->SetMist(mist);
}

void IslandSelector::SetReached(float stop) { path->reached = stop; }

void IslandSelector::Reveal() {
    // This must come first, as it builds the clouds and the creature on an island that was not
    // near yet. The cage stays closed; only the shadow goes, while the mist thins over 1.6
    // seconds.
    SetNear(true);
    clouds->Part();
    creature->Show(false, false);
    MyTween::ValueTo(*this, 1, 0, 1.6f, [this](float mist) { SetMist(mist); });
}
