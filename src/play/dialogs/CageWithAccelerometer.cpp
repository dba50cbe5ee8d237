/*
 * Shows the creature of the current level's island and swings its cage while it is locked in.
 * OnEnable asks the launcher once and keeps the answer in isCaged, which OnUpdate goes by, so a
 * release shows at the next enabling. A second component switches the parts of the cage by the
 * same question.
 */
#include "play/dialogs/CageWithAccelerometer.h"

#include <numbers>

#include "creatures/Character.h"
#include "creatures/CreatureLook.h"
#include "engine/time/Clock.h"
#include "levels/MapArithmetic.h"
#include "play/launch/LevelLauncher.h"

REGISTER(CageWithAccelerometer);
REGISTER(DisableDialogCageIfCharacterCollecteded);

namespace {

bool IsSomebodyCaged() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    return launcher && launcher->IsCharacterLockedForCurrentIsland();
}

}  // namespace

void CageWithAccelerometer::Describe(Class<CageWithAccelerometer>& c) {
    c.Field("cageTransform", &CageWithAccelerometer::cageTransform);
    c.Field("creature", &CageWithAccelerometer::creature);
    c.Field("paws", &CageWithAccelerometer::paws);
}

void CageWithAccelerometer::OnEnable() {
    lean = 0;
    time = 0;
    isCaged = IsSomebodyCaged();
    cageTransform->SetRotation(0);
    const LevelLauncher* launcher = LevelLauncher::Find();
    // Without a launcher isCaged is false as well: the cage hangs straight, and creature and paws
    // keep the look they had.
    if (!launcher) return;
    creature->SetCard(MapArithmetic::GetIslandIndexForLevel(launcher->CurrentLevelIndex()));
    creature->IdleWith(isCaged ? "" : "Wave");
    const Color tone = CreatureLook::Of(creature->maskIndex, creature->TribeNumber()).tone;
    for (const Handle<Sprite>& paw : paws) paw->color = tone;
}

void CageWithAccelerometer::Hop() { creature->Hop(); }

void CageWithAccelerometer::OnUpdate() {
    if (!isCaged) return;
    constexpr double restless = 7;  // degrees to each side
    constexpr double swing = 1.5;   // seconds from side to side
    time += Clock::UnscaledDelta();
    // A full swing takes 3 s: the pull is 7 degrees at 0.75 s, 0 at 1.5 s and -7 at 2.25 s.
    const double pull = restless * std::sin(time / swing * std::numbers::pi);
    // The exponent is the time passed in thirtieths of a second, so the lag is alike at any frame
    // rate: at 60 frames a second stays is about 0.975, and two such frames make 0.95. As a
    // weighted mean of its old value and the pull, lean trails behind and keeps within 7 degrees.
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
