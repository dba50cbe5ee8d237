/*
 * Walks two phases through noise by game time, one for the brightness and one for the mix of the
 * two colours, and writes their product to the sprite.
 */
#include "ui/effects/FlameProjectorAnimation.h"

#include "engine/animation/Noise.h"
#include "engine/base/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/time/Clock.h"

REGISTER(FlameProjectorAnimation);

void FlameProjectorAnimation::Describe(Class<FlameProjectorAnimation>& c) {
    c.Field("color1", &FlameProjectorAnimation::color1);
    c.Field("color2", &FlameProjectorAnimation::color2);
    c.Field("colorPhasorSpeed", &FlameProjectorAnimation::colorPhasorSpeed);
    c.Field("minBrightness", &FlameProjectorAnimation::minBrightness);
    c.Field("maxBrightness", &FlameProjectorAnimation::maxBrightness);
    c.Field("phasorSpeed", &FlameProjectorAnimation::phasorSpeed);
}

void FlameProjectorAnimation::OnCreate() {
    light = Host().Get<Sprite>();
    // A random start keeps several lights from flickering in step.
    phasor = Random::Between(0, 1000);
    colorPhasor = Random::Between(0, 1000);
}

void FlameProjectorAnimation::OnUpdate() {
    if (!light) return;
    phasor += phasorSpeed * Clock::Delta();
    colorPhasor += colorPhasorSpeed * Clock::Delta();
    // Noise of 0.5 between 0.8 and 1 gives a brightness of 0.9.
    const float brightness = Lerp(minBrightness, maxBrightness, Noise(phasor, phasor + 132.43f));
    const Color color = Lerp(color1, color2, Noise(colorPhasor, colorPhasor + 241.11f));
    // The last factor is 1, so the brightness leaves the alpha alone.
    light->color = color * Color{brightness, brightness, brightness, 1};
}
