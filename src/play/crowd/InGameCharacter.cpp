/*
 * Moves one creature of the crowd between idling, cheering and leaving. While idle it asks the
 * controller among its parents for another place or a swap. Met objectives set isCheering, which
 * keeps a chain of clips going until a win, a game start or a shock clears it. Five quick taps
 * bring either a shock or a change of place. The creature switches itself off when created and
 * waits for the controller to wake it.
 */
#include "play/crowd/InGameCharacter.h"

#include <cmath>
#include <numbers>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/base/Random.h"
#include "engine/input/TouchArea.h"
#include "engine/time/Clock.h"
#include "play/crowd/InGameCharacterController.h"
#include "play/endless/EndlessModeManager.h"
#include "ui/sound/SoundManager.h"

REGISTER(InGameCharacter);

namespace {

constexpr int tapsToBear = 5;

}  // namespace

void InGameCharacter::Describe(Class<InGameCharacter>& c) {
    c.Include<Character>();
    c.Handler("OnClick", &InGameCharacter::OnClick);
}

void InGameCharacter::OnCreate() {
    using enum NotificationType;
    Character::OnCreate();
    // Must be read before anybody moves the creature, as WalkOffScreen returns to this x.
    offScreenPlace = Host().Position();
    NotificationCenter::AddListener({this, &InGameCharacter::OnGameStart}, GameStart);
    NotificationCenter::AddListener({this, &InGameCharacter::OnObjectivesMet}, ObjectivesMet);
    NotificationCenter::AddListener({this, &InGameCharacter::OnGameWon}, GameWon);
    Host().SetActive(false);
}

void InGameCharacter::OnEnable() {
    ResetTimeWhenWeCanMoveRandomly();
    Character::OnEnable();
}

void InGameCharacter::ResetTimeWhenWeCanMoveRandomly() {
    // Below(20) adds 0 to 19, so it stays put for 20 to 39 seconds.
    timeWhenWeCanMoveRandomly = Clock::Now() + 20 + Random::Below(20);
}

Routine InGameCharacter::IdleRoutine() {
    if (isCheering) {
        ActHappyDuringObjectivesMet();
        co_return;
    }
    while (true) {
        auto* crowd = Host().GetInParents<InGameCharacterController>();
        if (crowd && Clock::Now() > timeWhenWeCanMoveRandomly) {
            ResetTimeWhenWeCanMoveRandomly();
            // The swap is tried only when no free place was found. In an endless game
            // GoToAnotherPosition returns true without a step, which rules out swaps too.
            if (!crowd->GoToAnotherPosition(*this)) crowd->SwapWithAnotherCharacter(*this);
        } else {
            PlayAnimationIfIdle(Random::Value() < 0.5f ? "Idle1" : "Idle2", {}, true);
        }
        co_await Seconds(10 + Random::Below(5));
    }
}

void InGameCharacter::OnGameStart() {
    // When an endless game gets a new board, the creatures stay where they are instead of being
    // hidden.
    if (EndlessModeManager::HasNewBoard()) return;
    isCheering = false;
    Host().SetActive(false);
}

void InGameCharacter::OnObjectivesMet() {
    isCheering = true;
    ActHappyDuringObjectivesMet();
}

// Clip after clip, until the level is over.
void InGameCharacter::ActHappyDuringObjectivesMet() {
    constexpr const char* clips[] = {"JumpUp", "Salto", "Worship", "Happy"};
    // The flag is tested before each clip, so clearing it lets the chain run out without cutting a
    // clip short.
    if (isCheering) PlayAnimationIfIdle(clips[Random::Below(4)], [this] { ActHappyDuringObjectivesMet(); });
}

void InGameCharacter::OnGameWon() {
    isCheering = false;
    if (Host().IsActive()) WalkOffScreen();
}

void InGameCharacter::WalkOffScreen() {
    WalkXTo(offScreenPlace.x, true, [this] { StopSteps(); });
}

// Out there it wakes anew.
void InGameCharacter::ResetOffScreen() {
    Host().SetActive(false);
    Host().SetActive(true);
}

// It needs a moment to see that nothing is left to stand on.
Routine InGameCharacter::FallIntoWater() {
    constexpr auto Local = CoordinateSystem::Local;
    SetState(CharacterState::shocking);
    PlayAnimation("Happy", {}, false, 0.3f, 4);
    SoundManager::Play(SoundEvent::PellimoAnnoyed);
    // Both moves are measured from this height: up by 20, then down to 300 below it, a drop of
    // 320.
    const float y = Host().Position().y;
    MyTween::MoveYTo(*this, y + 20, 0.15f, {.coordinateSystem = Local});
    co_await Seconds(0.75);
    SoundManager::Play(SoundEvent::PellimoKicked);
    MyTween::MoveYTo(*this, y - 300, 0.5f, {.coordinateSystem = Local});
    co_await Seconds(0.5);
    Host().SetActive(false);
}

void InGameCharacter::BeginShock() {
    isCheering = false;
    StopSteps();
    SetState(CharacterState::shocking);
}

void InGameCharacter::OnClick() {
    if (!IsIdle()) return;
    // The old deadline is tested before it is renewed, so only the gap between taps matters: taps
    // at 0, 1.5 and 3 seconds count as three.
    clickCount = Clock::Now() > resetClickCountTime ? 1 : clickCount + 1;
    resetClickCountTime = Clock::Now() + COOLDOWN_TIME;
    if (clickCount < tapsToBear) return TiltBack();
    clickCount = 0;
    auto* crowd = Host().GetInParents<InGameCharacterController>();
    if (Random::Value() < 0.5f) {
        // Set at once, since the struck routine waits up to 0.3 seconds before BeginShock and more
        // taps must not count meanwhile.
        SetState(CharacterState::shocking);
        Host().Broadcast("ShockMsg");
    } else if (crowd) {
        crowd->GoToAnotherPosition(*this);
    }
}

// Seen from the front, who leans back becomes shorter.
void InGameCharacter::TiltBack() {
    SoundManager::PlayWithRandomPitch(SoundEvent::PellimoAnnoyed, 0.25f);
    // 35 to 64 degrees; at 60 the cosine is 0.5 and the creature starts at half its height.
    const auto angle = static_cast<float>(35 + Random::Below(30)) * std::numbers::pi_v<float> / 180;
    TouchArea& skin = *Host().Get<TouchArea>();  // goes on when the creature's own steps are stopped
    // The running tilt is stopped and the scale put back first, or a quick second tap would build
    // on a half-squashed creature.
    MyTween::StopAnimation(skin, tilt);
    Host().SetScale(1);
    tilt = MyTween::ScaleFrom(skin, {1.08f, std::cos(angle)}, 0.5f);
}
