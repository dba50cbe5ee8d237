#include "map/island/IslandSelector.h"

#include <algorithm>
#include <cstdio>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "creatures/Character.h"
#include "engine/base/Text.h"
#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Template.h"
#include "engine/text/Label.h"
#include "levels/MapArithmetic.h"
#include "map/MapViewManager.h"
#include "map/island/IslandGround.h"
#include "map/island/IslandName.h"
#include "map/island/LevelNode.h"
#include "map/island/LockedIslandProp.h"
#include "map/island/MapPath.h"
#include "map/island/PathPart.h"
#include "map/life/FadeWidgetsController.h"
#include "map/view/PinchPan.h"
#include "play/stats/StatsManager.h"

static const Registered<IslandSelector> registered("IslandSelector");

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

Vec2 IslandSelector::PlaceOnWay(float stop) const { return plan.position + path->At(stop); }
float IslandSelector::LastStop() const { return path->LastStop(); }

LevelNode* IslandSelector::NodeOf(int levelIndex) const {
    const auto stop = static_cast<std::size_t>(StopOf(levelIndex));
    return stop < nodes.size() ? nodes[stop] : nullptr;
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
    OnMapZoomed();
}

void IslandSelector::OnMapZoomed() {
    const PinchPan* camera = Host().GetInParents<PinchPan>();
    if (!Host().IsActive() || !glow || !camera) return;
    const int node = MapViewManager::Instance()->Progress().NextLevelNodeIndexToPlay();
    const int level = MapArithmetic::GetLevelNumberForMapNodeIndex(node) - 1;
    const bool isHome = MapArithmetic::GetIslandIndexForLevel(level) == island;
    camera->IsZoomedOut() && isHome ? glow->FadeIn() : glow->FadeOut();
}

// ---- what stands on it

Object& IslandSelector::MakeGroup(const char* name, int depth) {
    Object& group = Object::Create(name, &Host());
    group.Add<Panel>().depth = depth;
    return group;
}

void IslandSelector::Build() {
    isBuilt = true;
    ground = &MakeGroup("ground", 1).Add<IslandGround>();
    ground->Shape(plan);

    MakeGlow();
    std::vector<Vec2> stops = plan.nodes;
    const Vec2 toNext = next ? next->position - plan.position : Vec2{};
    if (gate) stops.push_back(*gate - plan.position);
    if (next) stops.push_back(toNext + next->nodes.front());
    const auto coast = MakeCoast(plan.size, plan.coast);
    const auto farCoast = next ? MakeCoast(next->size, next->coast) : std::vector<CoastPoint>{};
    const auto isLand = [&](Vec2 place) {
        return IsWithin(coast, place) || (next && IsWithin(farCoast, place - toNext));
    };
    path = &MakeGroup("path", 2).Add<MapPath>();
    path->Lead(stops, static_cast<int>(plan.nodes.size()), isLand);
    MakeSteps(MakeGroup("steps", 2));

    Object& life = MakeGroup("life", 3);
    MakePlants(life);
    MakeCreature(life);
    MakeNodes(MakeGroup("nodes", 4));
    MakeName();
    clouds = &MakeGroup("clouds", 6).Add<LockedIslandProp>();
    clouds->Cover(plan.size, IslandNumber());
    Refresh();
}

// Things rise above the place where they stand.
bool IslandSelector::IsFree(Vec2 place, float radius) const {
    const Vec2 middle = place + Vec2{0, radius * 0.7f};
    const auto isClear = [&](Vec2 other, float distance) { return (middle - other).Length() > distance; };
    return ground->IsInland(place, radius * 0.4f) && path->DistanceTo(middle) > radius + 14 &&
           std::ranges::all_of(plan.nodes, [&](Vec2 node) { return isClear(node, radius + 64); }) &&
           std::ranges::all_of(plants, [&](const Spot& spot) { return isClear(spot.middle, radius + spot.radius); }) &&
           isClear(plan.creature + Vec2{0, 90}, radius + 100);
}

// The landmark finds its place first; the others fill what is left. Those in front are drawn last.
void IslandSelector::MakePlants(Object& group) {
    const IslandStyle& style = StyleOf(plan.look);
    Chance chance(plan.coast + 70);
    struct Plant {
        Vec2 place;
        Image image;
        float scale;
    };
    std::vector<Plant> found;
    const auto most = static_cast<std::size_t>(plan.size.x * plan.size.y / 52000);
    for (int attempt = 0; attempt < 500 && found.size() < most; ++attempt) {
        const Vec2 place{plan.size.x * chance.Between(-0.45f, 0.45f), plan.size.y * chance.Between(-0.42f, 0.45f)};
        const bool isLandmark = found.empty();
        const float radius = isLandmark ? 80 : 42;
        if (!IsFree(place, radius)) continue;
        plants.push_back({place + Vec2{0, radius * 0.7f}, isLandmark ? radius : radius * 0.75f});
        found.push_back({place, isLandmark ? plan.landmark : style.plants[static_cast<std::size_t>(chance.Below(3))],
                         isLandmark ? 1.35f : chance.Between(0.75f, 1.1f)});
    }
    std::ranges::sort(found, std::ranges::greater{}, [](const Plant& plant) { return plant.place.y; });
    for (const Plant& plant : found) {
        Object& made = Object::Create("plant", &group);
        made.SetPosition(plant.place);
        made.SetScale(Vec2{chance.Below(2) == 0 ? -plant.scale : plant.scale, plant.scale});
        Sprite& sprite = made.Add<Sprite>();
        sprite.image = plant.image;
        sprite.pivot = {0.5f, 0.12f};
        greenery.push_back(&sprite);
        if (!style.visitors || !(plant.image == plan.landmark)) continue;
        if (Object* visitors = Template::Make(style.visitors, &group)) {
            visitors->SetPosition(plant.place + visitors->Position());
            visitors->SetActive(true);
        }
    }
}

void IslandSelector::MakeCreature(Object& group) {
    const auto bars = [&](const char* image) {
        Object& made = Object::Create(image, &group);
        made.SetPosition(plan.creature + Vec2{0, 112});
        made.SetScale(1.62f);
        made.Add<Sprite>().image = image;
        cage.push_back(&made);
    };
    bars("cageBack");
    if (Object* made = Template::Make("creatures/Creature", &group)) {
        creature = made->Get<Character>();
        creature->SetCard(island);
        made->SetPosition(plan.creature);
        made->SetScale(0.88f);
        made->SetActive(true);
    }
    bars("cageFront");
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
    Object* banner = Template::Make("map/IslandName", &MakeGroup("name", 5));
    if (!banner) return;
    banner->SetPosition({0, plan.size.y * -0.5f - 34});
    banner->Get<IslandName>()->islandNumber = IslandNumber();
    starsInfo = banner->GetInChildren<IslandStarsInfo>(Search::All);
    banner->SetActive(true);
}

void IslandSelector::MakeSteps(Object& group) {
    for (const Vec2 place : path->SteppingPlaces()) {
        Object* made = Template::Make("map/PathPart", &group);
        if (!made) return;
        made->SetPosition(place);
        made->Get<PathPart>()->Initialize();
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
    for (const Object* step : steps) places.push_back(plan.position + step->Position());
    return places;
}

void IslandSelector::UncoverPathToNextIsland(bool immediately) {
    constexpr float time = 0.25f;
    float delay = 0;
    for (Object* step : steps) {
        step->SetActive(true);
        step->SetScale(immediately ? 1.0f : 0.0f);
        if (immediately) continue;
        MyTween::ScaleTo(*step->Get<PathPart>(), {1, 1}, time, {.delay = delay, .ease = Ease::easeOutBack});
        delay += time;
    }
}

void IslandSelector::Refresh() {
    if (!isBuilt) return;
    const MapProgress& progress = MapViewManager::Instance()->Progress();
    const int newest = progress.LastUnlockedLevelNumber() - 1;
    const bool isLocked = IsIslandLocked();
    const int end = firstLevel + static_cast<int>(plan.nodes.size());
    const bool isLeft = newest >= end;
    const StatsManager* stats = StatsManager::Find();
    const bool isFreed = isLeft || (stats && stats->NumOfLevelsCompleted() >= end);

    for (LevelNode* node : nodes) node->Refresh();
    path->reached = isLeft ? path->LastStop() : static_cast<float>(newest - firstLevel);
    if (isLeft) UncoverPathToNextIsland(true);
    OnMapZoomed();
    SetMist(isLocked ? 1 : 0);
    clouds->SetLocked(isLocked);
    for (Object* bars : cage) bars->SetActive(!isFreed);
    if (creature) creature->SetSilhouetted(isLocked);
    if (starsInfo) starsInfo->Show(island);
}

void IslandSelector::SetMist(float mist) {
    ground->mist = mist;
    for (Sprite* plant : greenery) {
        plant->effect.grey = 0.5f * mist;
        plant->color = Lerp(Color{}, Color::FromHex(0xb9c8fa), mist);
    }
}

void IslandSelector::SetReached(float stop) { path->reached = stop; }

void IslandSelector::Reveal() {
    SetNear(true);
    clouds->Part();
    if (creature) creature->SetSilhouetted(false);
    MyTween::ValueTo(*this, 1, 0, 1.6f, [this](float mist) { SetMist(mist); });
}
