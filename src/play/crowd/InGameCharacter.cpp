#include "play/crowd/InGameCharacter.h"

#include "core/messages/NotificationCenter.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"
#include "play/crowd/InGameCharacterController.h"
#include "ui/sound/SoundManager.h"

static const Registered<InGameCharacter> registered("InGameCharacter");

void InGameCharacter::Describe(Class<InGameCharacter>& c) {
    c.Include<Character>();
    c.Handler("OnClick", &InGameCharacter::OnClick);
}

void InGameCharacter::OnCreate() {
    using enum NotificationType;
    Character::OnCreate();
    offScreenPlace = Host().Position();
    NotificationCenter::AddListener({this, &InGameCharacter::OnGameStart}, GameStart);
    NotificationCenter::AddListener({this, &InGameCharacter::OnObjectivesMet}, ObjectivesMet);
    NotificationCenter::AddListener({this, &InGameCharacter::OnGameEnded}, GameWon);
    NotificationCenter::AddListener({this, &InGameCharacter::OnGameEnded}, GameLost);
    Host().SetActive(false);
}

void InGameCharacter::OnDestroy() { NotificationCenter::RemoveReceiver(this); }

void InGameCharacter::OnEnable() {
    ResetTimeWhenWeCanMoveRandomly();
    Character::OnEnable();
}

void InGameCharacter::ResetTimeWhenWeCanMoveRandomly() {
    timeWhenWeCanMoveRandomly = Clock::Now() + 20 + Random::Below(20);
}

Routine InGameCharacter::IdleRoutine() {
    while (true) {
        auto* crowd = Host().GetInParents<InGameCharacterController>();
        if (crowd && Clock::Now() > timeWhenWeCanMoveRandomly) {
            ResetTimeWhenWeCanMoveRandomly();
            if (!crowd->GoToAnotherPosition(*this)) crowd->SwapWithAnotherCharacter(*this);
        } else {
            PlayAnimationIfIdle(Random::Value() < 0.5f ? "Idle1" : "Idle2", {}, true);
        }
        co_await Seconds(10 + Random::Below(5));
    }
}

void InGameCharacter::OnGameStart() {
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
    if (isCheering) PlayAnimationIfIdle(clips[Random::Below(4)], [this] { ActHappyDuringObjectivesMet(); });
}

void InGameCharacter::OnGameEnded() {
    isCheering = false;
    if (Host().IsActive()) WalkOffScreen();
}

void InGameCharacter::WalkOffScreen() {
    WalkXTo(offScreenPlace.x, true, [this] { StopSteps(); });
}

void InGameCharacter::OnClick() {
    if (!IsIdle()) return;
    clickCount = Clock::Now() > resetClickCountTime ? 1 : clickCount + 1;
    resetClickCountTime = Clock::Now() + COOLDOWN_TIME;
    auto* crowd = Host().GetInParents<InGameCharacterController>();
    if (clickCount >= 5 && crowd) {
        clickCount = 0;
        crowd->GoToAnotherPosition(*this);
    } else {
        SoundManager::PlayWithRandomPitch(SoundEvent::PellimoAnnoyed, 0.25f);
        PlayAnimation("Nonono", [this] { Idle(); });
    }
}
