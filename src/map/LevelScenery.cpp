/*
 * Dresses the background for the island of the current level and lets its landmark answer the
 * player. Enabling, starting and the GameStart notification all lead to Show, which paints the
 * colours, fits the landmark and then decides where it stands: on the islet if the board leaves
 * enough water, else on the shore. Paint switches the things on the shore on, and PlaceLandmark
 * afterwards hides those in the way, so their order matters. Gleam and Celebrate are set off by
 * notifications and animate what Show has left.
 */
#include "map/LevelScenery.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <span>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/draw/UiFrame.h"
#include "engine/object/World.h"
#include "levels/MapArithmetic.h"
#include "play/board/LevelView.h"
#include "play/crowd/InGameCharacterController.h"
#include "play/launch/LevelLauncher.h"
#include "ui/text/Localization.h"

REGISTER(LevelScenery);

namespace {

// As the pictures of the waves end.
const Color shadeOfWaterBelow = Color::FromHex(0xccccdc);

// Takes at least two colours and a share from 0 to 1. With three colours a share of 0.75 gives
// place 1.5, halfway between the second and the third. At a share of 1 the limit of size - 2 keeps
// before + 1 inside the span.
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
    c.Field("swimmer", &LevelScenery::swimmer);
    c.Field("deep", &LevelScenery::deep);
    c.Field("islet", &LevelScenery::islet);
    c.Field("sand", &LevelScenery::sand);
    c.Field("turf", &LevelScenery::turf);
    c.Field("palms", &LevelScenery::palms);
    c.Field("plants", &LevelScenery::plants);
    c.Field("lights", &LevelScenery::lights);
    c.Field("landmark", &LevelScenery::landmark);
    c.Field("besideLandmark", &LevelScenery::besideLandmark);
    c.Field("atLeft", &LevelScenery::atLeft);
    c.Field("gleams", &LevelScenery::gleams);
    c.Field("drift", &LevelScenery::drift);
    c.Field("deeds", &LevelScenery::deeds);
    c.Field("deed", &LevelScenery::deed);
}

void LevelScenery::OnCreate() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &LevelScenery::OnGameStart}, GameStart);
    NotificationCenter::AddListener({this, &LevelScenery::OnEncouragePlayer}, EncouragePlayer);
    for (const auto joy : {ObjectivesMet, GameWon})
        NotificationCenter::AddListener({this, &LevelScenery::Celebrate}, joy);
}

void LevelScenery::OnEnable() {
    if (covered) covered->alpha = 0;
    // OnStart repeats this; as long as there is no LevelView, the landmark stands on the shore.
    OnGameStart();
    // One comes nearer as the clouds part.
    Host().SetScale(1.08f);
    MyTween::ScaleTo(*this, {1, 1}, 0.5f);
}

void LevelScenery::OnDisable() {
    if (covered) covered->alpha = 1;
}

void LevelScenery::OnGameStart() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    // Without a launcher, or with a negative index, the first level's island is shown.
    Show(launcher ? std::max(launcher->CurrentLevelIndex(), 0) : 0);
}

void LevelScenery::OnEncouragePlayer(const Notification& note) {
    if (note.Get<std::string_view>().starts_with("encouragementText.")) Gleam();
}

// The landmark answers what the player does well.
void LevelScenery::Gleam() {
    constexpr float brightest = 0.5f;
    for (const auto& gleam : gleams) {
        // From 0 up to 0.5 at half time and back to 0, so the gleam ends invisible.
        const auto shine = [&light = gleam->color.a](float share) {
            light = brightest * std::sin(share * std::numbers::pi_v<float>);
        };
        if (gleam->IsRunning()) MyTween::ValueTo(*gleam, 0, 1, 0.5f, shine);
    }
}

// The goals are reached, or the level is won with the last move: it does what it can.
void LevelScenery::Celebrate() {
    Gleam();
    Sprite& shown = islet->Host().IsActive() ? *islet->landmark : *landmark;
    const auto hop = [&object = shown.Host()](float share) {
        // Squat first, then tall, and fading: at a share of 0.25 the scale is 1.12 by 0.88, at
        // 0.75 it is 0.96 by 1.04, at the end 1 by 1.
        const float stretch = 0.16f * std::sin(share * 2 * std::numbers::pi_v<float>) * (1 - share);
        object.SetScale({1 + stretch, 1 - stretch});
    };
    MyTween::ValueTo(shown, 0, 1, 0.5f, hop);
    const auto rises = [&shown](const LandmarkDeed& one) {
        return std::ranges::find(one.landmarks, shown.image) != one.landmarks.end();
    };
    const auto found = std::ranges::find_if(deeds, rises);
    // A landmark without a deed just hops.
    if (found == deeds.end()) return;
    deed->image = found->rising;
    deed->color = found->color;
    deed->Host().SetPosition(Host().ToLocal(shown.Host().ToWorld({0, shown.size.y / 2})));
    deed->Emit(9);
}

void LevelScenery::Show(int levelIndex) {
    // PlanOf and ColorsOf rely on this: their fallbacks are the last island and the first look.
    if (!layout || layout->islands.empty() || looks.empty()) return;
    const int island = MapArithmetic::GetIslandIndexForLevel(levelIndex);
    const SceneryColors& colors = ColorsOf(island);
    Paint(colors);
    // Before the islet is painted, which takes over the landmark's image, and before the gleams
    // copy theirs from the sprites below them.
    FitLandmark(island);
    islet->Paint(colors, landmark->image);
    for (const auto& gleam : gleams) {
        const Sprite& below = *gleam->Host().Parent()->Get<Sprite>();
        gleam->image = below.image;
        gleam->size = below.size;
        gleam->color.a = 0;
        below.Host().SetScale(1);  // the level before may have been left amid its joy
    }
    // Last, since Paint has switched on again the things on the shore that this may hide.
    PlaceLandmark(SettleIslet());
}

// On low screens the power-ups lie at its height: there it stands beside them.
void LevelScenery::FitLandmark(int island) {
    constexpr float lowScreen = 2100, powerUpsEnd = 392;
    const UiFrame* frame = Host().GetInParents<UiFrame>();
    float side = 230, x = 404;
    if (frame && frame->Size().y < lowScreen) {
        // On a low screen 1080 wide the side is 540 - 392 = 148 and x is 466, so the landmark
        // reaches from 392 to the edge at 540.
        side = std::min(side, frame->Size().x / 2 - powerUpsEnd);
        x = powerUpsEnd + side / 2;
    }
    landmark->ShowWithin(LandmarkOf(island), side);
    landmark->Host().SetPosition({x, landmark->Host().Position().y});
}

// Before the level is launched, too.
bool LevelScenery::SettleIslet() const {
    const LevelLauncher* launcher = LevelLauncher::Find();
    // Settle dereferences the view, so this comes before both ways of calling it.
    if (!LevelView::Current()) return false;
    if (const TilePuzzleController* level = LevelView::CurrentLevel()) return islet->Settle(level->grid);
    return launcher && islet->Settle(PuzzleGrid(launcher->CurrentLevel(), Localization::Language()));
}

void LevelScenery::PlaceLandmark(bool isAfloat) {
    islet->Host().SetActive(isAfloat);
    landmark->Host().SetActive(!isAfloat);
    if (isAfloat) return ClearTheView();
    for (const auto& thing : besideLandmark) thing->SetActive(false);
    constexpr float room = 95;
    if (auto* crowd = World::FindFirst<InGameCharacterController>()) {
        // Raised, not set, so that a larger value stays.
        crowd->takenAtRight = std::max(crowd->takenAtRight, room);
    }
}

// Only nearer waves pass before the islet, and nothing on the shore does.
void LevelScenery::ClearTheView() {
    constexpr float wash = 30;
    constexpr float treetops = -100;
    constexpr float trunks = 340;
    Object& island = islet->Host();
    const auto isNearer = [&island](const auto& wave) {
        return wave->Host().Position().y <= island.Position().y - wash;
    };
    // The waves are sorted from far to near, so this is the farthest one that lies at least 30
    // below the islet.
    const auto nearer = std::ranges::find_if(waves, isNearer);
    island.SetSiblingIndex(0);
    // The islet is at index 0 by now, before the wave. Once it is taken out the wave moves down by
    // one, so this index puts the islet directly before the wave.
    if (nearer != waves.end()) island.SetSiblingIndex((*nearer)->Host().SiblingIndex() - 1);

    const Rect seen = islet->Outline();
    if (seen.min.y > treetops) return;
    // At full size with its middle at 130 the islet reaches from -262 to 522: the things at the
    // right go, those at the left stay.
    if (seen.max.x > trunks) {
        for (const auto& thing : besideLandmark) thing->SetActive(false);
    }
    if (seen.min.x < -trunks) {
        for (const auto& thing : atLeft) thing->SetActive(false);
    }
}

const IslandPlan& LevelScenery::PlanOf(int island) const {
    const auto drawn = static_cast<std::size_t>(MapArithmetic::GetDrawnIsland(island));
    // An island beyond the table gets the last plan; an empty table would make size() - 1 wrap
    // around.
    return layout->islands[std::min(drawn, layout->islands.size() - 1)];
}

const SceneryColors& LevelScenery::ColorsOf(int island) const {
    const auto found = std::ranges::find(looks, PlanOf(island).look, &SceneryColors::look);
    // A look without colours of its own gets the first ones, so looks must not be empty.
    return found == looks.end() ? looks.front() : *found;
}

void LevelScenery::Paint(const SceneryColors& colors) {
    highSky->SetGradient(colors.sky[0], colors.sky[1]);
    lowSky->SetGradient(colors.sky[1], colors.sky[2]);
    for (const auto& cloud : clouds) cloud->color = colors.clouds;
    for (const auto& hill : hills) hill->color = colors.hills;
    const float count = static_cast<float>(waves.size());
    for (std::size_t i = 0; i < waves.size(); ++i) {
        // Each wave begins with the shade at which the one before it ends: of four, the second
        // runs from 0.25 to 0.5 of the way.
        const auto shade = [&](std::size_t place) { return Along(colors.sea, static_cast<float>(place) / count); };
        waves[i]->SetGradient(shade(i), shade(i + 1));
    }
    swimmer->color = Lerp(colors.sea[1], Color{}, 0.4f);
    // Needs at least one wave, and comes after the loop that gives the last one its colours.
    deep->color = waves.back()->color * waves.back()->lowerColor * shadeOfWaterBelow;
    for (const auto& part : sand) part->SetGradient(colors.sand[0], colors.sand[1]);
    for (const auto& part : turf) part->SetGradient(colors.turf[0], colors.turf[1]);

    palms->SetActive(colors.plant.IsPlain());
    for (const auto* side : {&besideLandmark, &atLeft}) {
        for (const auto& thing : *side) thing->SetActive(true);
    }
    for (const auto& plant : plants) {
        plant->Host().SetActive(!colors.plant.IsPlain());
        plant->image = colors.plant;
    }
    for (const auto& light : lights) light->SetActive(colors.isLit);
    // Particles of the level before would otherwise drift on in the new picture.
    drift->Clear();
    drift->Host().SetActive(!colors.drift.IsPlain());
    drift->image = colors.drift;
    drift->color = colors.driftColor;
}
