/*
 * Moves by speed and game time: without a span the sprite's scroll, else the host's position,
 * which wraps in x alone.
 */
#include "ui/effects/Drift.h"

#include "engine/draw/Sprite.h"
#include "engine/time/Clock.h"

static const Registered<Drift> registered("Drift");

void Drift::Describe(Class<Drift>& c) {
    c.Field("speed", &Drift::speed);
    c.Field("span", &Drift::span);
}

void Drift::OnCreate() {
    sprite = Host().Get<Sprite>();
}

void Drift::OnUpdate() {
    const Vec2 step = speed * Clock::Delta();
    if (span <= 0) {
        if (sprite) sprite->scroll += step;
        return;
    }
    Vec2 position = Host().Position() + step;
    const float half = span / 2;
    // With a span of 100, an x of 51 becomes -49.
    if (position.x > half) position.x -= span;
    if (position.x < -half) position.x += span;
    Host().SetPosition(position);
}
