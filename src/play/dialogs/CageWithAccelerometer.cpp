#include "play/dialogs/CageWithAccelerometer.h"

#include <numbers>

#include "creatures/Character.h"
#include "engine/time/Clock.h"
#include "levels/MapArithmetic.h"
#include "play/launch/LevelLauncher.h"

static const Registered<CageWithAccelerometer> registered("CageWithAccelerometer");
static const Registered<DisableDialogCageIfCharacterCollecteded> registeredParts(
    "DisableDialogCageIfCharacterCollecteded");

namespace {

bool IsSomebodyCaged() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    return launcher && launcher->IsCharacterLockedForCurrentIsland();
}

}  // namespace

void CageWithAccelerometer::Describe(Class<CageWithAccelerometer>& c) {
    c.Field("cageTransform", &CageWithAccelerometer::cageTransform);
    c.Field("creature", &CageWithAccelerometer::creature);
}

void CageWithAccelerometer::OnEnable() {
    lean = 0;
    time = 0;
    if (!IsSomebodyCaged()) return;
    creature->SetCard(MapArithmetic::GetIslandIndexForLevel(LevelLauncher::Instance()->CurrentLevelIndex()));
}

void CageWithAccelerometer::OnUpdate() {
    constexpr double restless = 12;  // degrees to each side
    constexpr double swing = 1.5;    // seconds from side to side
    time += Clock::UnscaledDelta();
    const double pull = restless * std::sin(time / swing * std::numbers::pi);
    const float stays = std::pow(FACTOR, Clock::UnscaledDelta() * 30);
    lean = lean * stays + static_cast<float>(pull) * (1 - stays);
    cageTransform->SetRotation(lean);
}

void DisableDialogCageIfCharacterCollecteded::Describe(Class<DisableDialogCageIfCharacterCollecteded>& c) {
    c.Field("cageParts", &DisableDialogCageIfCharacterCollecteded::cageParts);
}

void DisableDialogCageIfCharacterCollecteded::OnEnable() {
    for (const Handle<Object>& part : cageParts) part->SetActive(IsSomebodyCaged());
}
