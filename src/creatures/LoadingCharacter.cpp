/*
 * Drives the Character beside it: a walk of 25 leads to dancing, and a later WalkXTo hands on a
 * callback for the arrival.
 */
#include "creatures/LoadingCharacter.h"

#include <cmath>
#include <utility>

#include "creatures/Character.h"

REGISTER(LoadingCharacter);

Character& LoadingCharacter::Creature() const { return *Host().Get<Character>(); }

void LoadingCharacter::OnStart() {
    constexpr float fewSteps = 25;
    Creature().WalkXBy(fewSteps, true, [this] { Creature().Dance(); });
}

void LoadingCharacter::WalkXTo(float x, std::function<void()> onComplete) {
    // Closer than 0.01 counts as arrived, and the callback then runs before this returns.
    if (std::abs(x - Host().Position().x) < 0.01f) return onComplete();
    Creature().WalkXTo(x, true, std::move(onComplete));
}
