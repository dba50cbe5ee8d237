/*
 * Wanders around the place where the bird was created, led by noise, and turns the bird gradually
 * the way it moves. It stays in the shared container from creation to destruction, so that the map
 * can switch it by its height.
 */
#include "map/life/BirdMotion.h"

#include <numbers>

#include "engine/animation/Noise.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"
#include "map/life/HideMapWhenNotVisibleContainer.h"

REGISTER(BirdMotion);

void BirdMotion::Describe(Class<BirdMotion>& c) {
    c.Field("distance", &BirdMotion::distance);
    c.Field("phasorSpeed", &BirdMotion::phasorSpeed);
}

void BirdMotion::OnCreate() {
    HideMapWhenNotVisibleContainer::Add(Host());
    originalPos = prevPos = Host().Position();
    phasor = Random::Between(0, 1000);
    OnUpdate();
}

void BirdMotion::OnDestroy() { HideMapWhenNotVisibleContainer::Remove(Host()); }

void BirdMotion::OnUpdate() {
    phasor += phasorSpeed * Clock::Delta();
    const Vec2 place = originalPos + Vec2{Noise(phasor, phasor + 43.451f) * distance,
                                          Noise(phasor + 654.143f, phasor + 7654.143f) * distance};
    Host().SetPosition(place);
    const Vec2 step = place - prevPos;
    prevPos = place;
    // Without a step there is no direction, and the line below would divide by zero.
    if (step == Vec2{}) return;
    // Each frame mixes a tenth of the new unit direction into nine tenths of the old heading,
    // which smooths sharp turns.
    heading = heading * (1 - ROTATE_FACTOR) + step * (ROTATE_FACTOR / step.Length());
    Host().SetRotation(std::atan2(heading.y, heading.x) * 180 / std::numbers::pi_v<float>);
}
