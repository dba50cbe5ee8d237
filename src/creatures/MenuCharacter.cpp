#include "creatures/MenuCharacter.h"

#include <utility>

#include "creatures/Character.h"
#include "engine/base/Random.h"

REGISTER(MenuCharacter);

Character& MenuCharacter::Creature() const { return *Host().Get<Character>(); }

void MenuCharacter::OnCreate() {
    endX = Host().Position().x;
    offScreenPos = Host().Position() - Vec2{OFF_SCREEN_DELTA, 0};
}

void MenuCharacter::OnEnable() { Host().SetPosition(offScreenPos); }

void MenuCharacter::WalkIn() { Start(WalkSoon(true)); }
void MenuCharacter::WalkOut() { Start(WalkSoon(false)); }

Routine MenuCharacter::WalkSoon(bool in) {
    co_await Seconds(Random::Between(0, 0.5f));
    if (in) Host().SetPosition(offScreenPos);
    Creature().WalkXTo(in ? endX : Host().Position().x + OFF_SCREEN_DELTA, true);
}

void MenuCharacter::Animate(const std::string& clip, std::function<void()> onComplete) {
    Creature().StopSteps();
    Creature().PlayAnimation(clip, std::move(onComplete));
}

void MenuCharacter::Hop() {
    Creature().StopSteps();
    Creature().Hop();
}

void MenuCharacter::ChangeMask() { Creature().ChangeMask(); }
