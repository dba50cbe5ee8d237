#include "map/LevelScenery.h"

#include <algorithm>
#include <span>

#include "core/messages/NotificationCenter.h"
#include "levels/MapArithmetic.h"
#include "play/launch/LevelLauncher.h"

static const Registered<LevelScenery> registered("LevelScenery");

namespace {

// As the pictures of the waves end.
const Color shadeOfWaterBelow = Color::FromHex(0xccccdc);

Color Along(std::span<const Color> colors, float share) {
    const float place = share * static_cast<float>(colors.size() - 1);
    const auto before = std::min(static_cast<std::size_t>(place), colors.size() - 2);
    return Lerp(colors[before], colors[before + 1], place - static_cast<float>(before));
}

}  // namespace

void LevelScenery::Describe(Class<LevelScenery>& c) {
    c.Field("looks", &LevelScenery::looks);
    c.Field("layout", &LevelScenery::layout);
    c.Field("covered", &LevelScenery::covered);
    c.Field("highSky", &LevelScenery::highSky);
    c.Field("lowSky", &LevelScenery::lowSky);
    c.Field("clouds", &LevelScenery::clouds);
    c.Field("hills", &LevelScenery::hills);
    c.Field("waves", &LevelScenery::waves);
    c.Field("deep", &LevelScenery::deep);
    c.Field("sand", &LevelScenery::sand);
    c.Field("turf", &LevelScenery::turf);
    c.Field("palms", &LevelScenery::palms);
    c.Field("plants", &LevelScenery::plants);
    c.Field("lights", &LevelScenery::lights);
    c.Field("landmark", &LevelScenery::landmark);
    c.Field("drift", &LevelScenery::drift);
}

void LevelScenery::OnCreate() {
    NotificationCenter::AddListener({this, &LevelScenery::OnGameStart}, NotificationType::GameStart);
}

void LevelScenery::OnEnable() {
    if (covered) covered->alpha = 0;
    OnGameStart();
}

void LevelScenery::OnDisable() {
    if (covered) covered->alpha = 1;
}

void LevelScenery::OnGameStart() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    Show(launcher ? std::max(launcher->CurrentLevelIndex(), 0) : 0);
}

void LevelScenery::Show(int levelIndex) {
    if (!layout || layout->islands.empty() || looks.empty()) return;
    const int island = MapArithmetic::GetIslandIndexForLevel(levelIndex);
    Paint(ColorsOf(island));
    landmark->image = LandmarkOf(island);
}

const IslandPlan& LevelScenery::PlanOf(int island) const {
    const auto drawn = static_cast<std::size_t>(MapArithmetic::GetDrawnIsland(island));
    return layout->islands[std::min(drawn, layout->islands.size() - 1)];
}

const SceneryColors& LevelScenery::ColorsOf(int island) const {
    const auto found = std::ranges::find(looks, PlanOf(island).look, &SceneryColors::look);
    return found == looks.end() ? looks.front() : *found;
}

void LevelScenery::Paint(const SceneryColors& colors) {
    highSky->SetGradient(colors.sky[0], colors.sky[1]);
    lowSky->SetGradient(colors.sky[1], colors.sky[2]);
    for (const auto& cloud : clouds) cloud->color = colors.clouds;
    for (const auto& hill : hills) hill->color = colors.hills;
    const float count = static_cast<float>(waves.size());
    for (std::size_t i = 0; i < waves.size(); ++i) {
        const auto shade = [&](std::size_t place) { return Along(colors.sea, static_cast<float>(place) / count); };
        waves[i]->SetGradient(shade(i), shade(i + 1));
    }
    deep->color = waves.back()->color * waves.back()->lowerColor * shadeOfWaterBelow;
    sand->SetGradient(colors.sand[0], colors.sand[1]);
    turf->SetGradient(colors.turf[0], colors.turf[1]);

    palms->SetActive(colors.plant.IsPlain());
    for (const auto& plant : plants) {
        plant->Host().SetActive(!colors.plant.IsPlain());
        plant->image = colors.plant;
    }
    for (const auto& light : lights) light->SetActive(colors.isLit);
    drift->Clear();
    drift->Host().SetActive(!colors.drift.IsPlain());
    drift->image = colors.drift;
    drift->color = colors.driftColor;
}
