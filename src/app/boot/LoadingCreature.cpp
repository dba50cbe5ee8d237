/*
 * Moves its host along x with one linear tween and calls back when that is complete.
 */
#include "app/boot/LoadingCreature.h"

#include <cmath>
#include <utility>

#include "core/tween/MyTween.h"
#include "engine/object/Object.h"

static const Registered<LoadingCreature> registered("LoadingCreature");

void LoadingCreature::Describe(Class<LoadingCreature>& c) { c.Field("speed", &LoadingCreature::speed); }

void LoadingCreature::WalkXTo(float x, std::function<void()> onComplete) {
    // Time follows from distance: 20 units at speed 60 take a third of a second. So speed must be
    // above zero.
    const float distance = std::abs(x - Host().Position().x);
    MyTween::MoveXTo(
        *this, x, distance / speed,
        {.ease = Ease::linear, .OnComplete = std::move(onComplete), .coordinateSystem = CoordinateSystem::Local});
}
