/*
 * Moves a Character between a place off screen and its place in the scene. OnCreate must see the
 * scene's position first, since OnEnable then puts the host 700 to the left of it. A clip or a
 * walk out that is asked for during a walk waits in onArrival.
 */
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

void MenuCharacter::OnEnable() {
    Host().SetPosition(offScreenPos);
    isWalking = false;
}

void MenuCharacter::WalkIn() { Start(WalkSoon(true)); }

void MenuCharacter::WalkOut() {
    OnceArrived([this] { Start(WalkSoon(false)); });
}

Routine MenuCharacter::WalkSoon(bool in) {
    // Set before the random wait, so that what is asked for during that delay also counts as asked
    // during a walk.
    isWalking = true;
    onArrival = {};
    co_await Seconds(Random::Between(0, 0.5f));
    // Enters from the left even where the last walk out has ended on the right.
    if (in) Host().SetPosition(offScreenPos);
    Creature().WalkXTo(in ? endX : Host().Position().x + OFF_SCREEN_DELTA, true, [this] {
        isWalking = false;
        // Emptied before the call, so that a follow-up runs once and may leave a new one behind.
        if (const auto next = std::exchange(onArrival, {})) next();
    });
}

void MenuCharacter::OnceArrived(std::function<void()> next) {
    if (!isWalking) return next();
    // There is room for one: a later request replaces the one that is still waiting.
    onArrival = std::move(next);
}

void MenuCharacter::Animate(const std::string& clip, std::function<void()> onComplete) {
    OnceArrived([this, clip, onComplete] {
        Creature().StopSteps();
        Creature().PlayAnimation(clip, onComplete);
    });
}

void MenuCharacter::Hop() {
    Creature().StopSteps();
    Creature().Hop();
}

void MenuCharacter::ChangeMask() { Creature().ChangeMask(); }
