/*
 * Adds noise to a remembered position and a sine wave to a remembered scale, both weighted by
 * `share`. OnCreate records the rest state and random phases, OnEnable ramps `share` from 0 to 1
 * over two seconds, and OnSpawnMsg takes a new rest position if the object was placed elsewhere.
 */
#include "ui/effects/WobbleFX.h"

#include <numbers>

#include "core/tween/MyTween.h"
#include "engine/animation/Noise.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"

REGISTER(WobbleFX);

void WobbleFX::Describe(Class<WobbleFX>& c) {
    c.Field("NOISE_SPEED", &WobbleFX::NOISE_SPEED);
    c.Field("MAX_DISPLACEMENT", &WobbleFX::MAX_DISPLACEMENT);
    c.Field("Y_OFFSET", &WobbleFX::Y_OFFSET);
    c.Field("scaleFrequency", &WobbleFX::scaleFrequency);
    c.Field("scaleFactor", &WobbleFX::scaleFactor);
    c.Handler("OnSpawnMsg", &WobbleFX::OnSpawnMsg);
}

void WobbleFX::OnCreate() {
    originalPosition = Host().Position();
    initialScale = Host().Scale();
    noiseX = Random::Value();
    noiseY = Random::Value();
    scalePhase = Random::Between(0, 2 * std::numbers::pi_v<float>);
}

void WobbleFX::OnEnable() {
    share = 0;
    constexpr float rampTime = 2;
    MyTween::ValueTo(*this, 0, 1, rampTime, [this](float value) { share = value; });
}

void WobbleFX::OnUpdate() {
    if (share <= 0) return;
    noiseX += NOISE_SPEED * Clock::Delta();
    // Both directions read the same noise, `Y_OFFSET` apart, so that they don't move in step.
    const Vec2 drift{Noise(noiseX, noiseY) - 0.5f, Noise(noiseX, noiseY + Y_OFFSET) - 0.5f};
    const double turn = Clock::Now() * scaleFrequency * 2 * std::numbers::pi;
    // The turn is wrapped as a double before it becomes a float, which keeps the wave smooth after
    // long play. With a factor of 30 the scale changes by at most 1/30, about 0.033.
    const float breath = std::sin(scalePhase + static_cast<float>(std::fmod(turn, 2 * std::numbers::pi))) / scaleFactor;
    Host().SetPosition(originalPosition + drift * (MAX_DISPLACEMENT * share));
    Host().SetScale(initialScale + Vec2{breath, breath} * share);
}
