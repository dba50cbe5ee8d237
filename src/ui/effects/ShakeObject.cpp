/*
 * Shakes its host around the position it had at creation, reading angle, x and y from distant
 * spots of the noise so that they move independently.
 */
#include "ui/effects/ShakeObject.h"

#include "engine/animation/Noise.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"

REGISTER(ShakeObject);

namespace {

// Maps noise from 0..1 to both sides of zero: 0.75 with a reach of 10 gives 5.
float Around(float x, float y, float reach) { return (Noise(x, y) * 2 - 1) * reach; }

}  // namespace

void ShakeObject::OnCreate() {
    phase = Random::Between(0, 1000);
    originalPos = Host().Position();
}

void ShakeObject::OnUpdate() {
    Host().SetRotation(Around(phase, phase + 13.3f, maxAngle));
    Host().SetPosition(originalPos + Vec2{Around(phase + 42, phase + 150.3f, maxMovement),
                                          Around(phase + 78.1f, phase + 203.7f, maxMovement)});
    phase += shakeSpeed * (useRealTime ? Clock::UnscaledDelta() : Clock::Delta());
}

void ShakeObject::OnDisable() {
    // Leaves the host at rest, not in mid-shake.
    Host().SetPosition(originalPos);
    Host().SetRotation(0);
}

void ShakeObject::Describe(Class<ShakeObject>& c) {
    c.Field("maxAngle", &ShakeObject::maxAngle);
    c.Field("maxMovement", &ShakeObject::maxMovement);
    c.Field("shakeSpeed", &ShakeObject::shakeSpeed);
    c.Field("useRealTime", &ShakeObject::useRealTime);
}
