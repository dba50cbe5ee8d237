/*
 * Flies a bat across the screen on a noisy line, either again and again or once for the pool.
 * Reset draws a start time, a side, a speed and a height; OnUpdate waits for that time and then
 * moves the bat until it is past OFFSCREEN_XPOS on either side. There it calls Reset, or despawns
 * if SetPositionAndDespawnWhenOffScreen was called.
 */
#include "map/life/BatMotion.h"

#include "engine/animation/Animation.h"
#include "engine/animation/Noise.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"

REGISTER(BatMotion);

void BatMotion::Describe(Class<BatMotion>& c) {
    PoolObject::Describe(c);
    c.Field("minXSpeed", &BatMotion::minXSpeed);
    c.Field("maxXSpeed", &BatMotion::maxXSpeed);
    c.Field("minYSpeed", &BatMotion::minYSpeed);
    c.Field("maxYSpeed", &BatMotion::maxYSpeed);
    c.Field("yDisplacement", &BatMotion::yDisplacement);
    c.Field("minY", &BatMotion::minY);
    c.Field("maxY", &BatMotion::maxY);
    c.Field("phasorSpeed", &BatMotion::phasorSpeed);
    c.Field("minIdleTime", &BatMotion::minIdleTime);
    c.Field("maxIdleTime", &BatMotion::maxIdleTime);
    c.Field("batAnimation", &BatMotion::batAnimation);
}

void BatMotion::OnCreate() { Reset(); }

// The wings are a child: their clips are there once all have been created.
void BatMotion::OnStart() {
    if (!batAnimation) return;
    if (Animation::State* flapping = batAnimation->Find("BatFlapping")) flapping->speed = 2;
}

void BatMotion::Reset() {
    nextFlight = Clock::Now() + Random::Between(minIdleTime, maxIdleTime);
    const float direction = Random::Below(2) == 0 ? -1 : 1;
    speed = {direction * Random::Between(minXSpeed, maxXSpeed), Random::Between(minYSpeed, maxYSpeed)};
    originalY = Random::Between(minY, maxY);
    // The start lies opposite to the flight: with direction 1 the bat begins at x = -400 and flies
    // right.
    Host().SetPosition({-OFFSCREEN_XPOS * direction, originalY});
    Host().SetScale(Vec2{direction, 1});
}

void BatMotion::SetPositionAndDespawnWhenOffScreen(Vec2 worldPoint) {
    shouldDespawnOnGoingOffScreen = true;
    Host().SetWorldPosition(worldPoint);
    Host().SetScale(1);
    nextFlight = 0;
    originalY = Host().Position().y;
    // Keeps the size of the drawn speed but heads across the middle: from x = 120 to the left,
    // from -120 to the right.
    speed = {worldPoint.x > 0 ? -std::abs(speed.x) : std::abs(speed.x), std::abs(speed.y)};
}

void BatMotion::OnUpdate() {
    if (Clock::Now() < nextFlight) return;
    phase += phasorSpeed * Clock::Delta();
    // The drift goes into originalY alone, so the noise is added afresh each frame and doesn't
    // pile up.
    originalY += speed.y * Clock::Delta();
    const float x = Host().Position().x + speed.x * Clock::Delta();
    Host().SetPosition({x, originalY + yDisplacement * Noise(phase, phase + 1658.863f)});
    if (std::abs(x) <= OFFSCREEN_XPOS) return;
    shouldDespawnOnGoingOffScreen ? Despawn() : Reset();
}
