#include "ui/effects/Sway.h"

#include <numbers>

#include "engine/time/Clock.h"

REGISTER(Sway);

void Sway::Describe(Class<Sway>& c) {
    c.Field("reach", &Sway::reach);
    c.Field("angle", &Sway::angle);
    c.Field("scale", &Sway::scale);
    c.Field("period", &Sway::period);
    c.Field("phase", &Sway::phase);
}

void Sway::OnCreate() {
    restPosition = Host().Position();
    restScale = Host().Scale();
    restRotation = Host().Rotation();
}

void Sway::OnUpdate() {
    const double turns = (Clock::Now() + ahead) / std::max(period, 0.01f) + phase;
    const auto wave = static_cast<float>(std::sin(2 * std::numbers::pi * turns));
    // The sideways part lags a quarter behind: things on water go round, not along a line.
    const auto lag = static_cast<float>(std::sin(2 * std::numbers::pi * (turns - 0.25)));
    // Who only turns may be moved by others.
    if (reach != Vec2{}) Host().SetPosition(restPosition + Vec2{reach.x * lag, reach.y * wave});
    Host().SetRotation(restRotation + angle * lag);
    Host().SetScale(restScale * (1 + scale * wave));
}
