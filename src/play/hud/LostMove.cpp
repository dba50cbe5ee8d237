/*
 * Leap restarts age, and OnUpdate derives the whole flight from it until the object switches
 * itself off.
 */
#include "play/hud/LostMove.h"

#include <algorithm>
#include <cmath>

#include "engine/time/Clock.h"

REGISTER(LostMove);

void LostMove::Describe(Class<LostMove>& c) { c.Field("disc", &LostMove::disc); }

void LostMove::OnCreate() { Host().SetActive(false); }

void LostMove::Leap() {
    age = 0;
    Host().SetActive(true);
    // Places it at once, or it could be seen where the last flight ended.
    OnUpdate();
}

void LostMove::OnUpdate() {
    constexpr float shakeSeconds = 0.3f;
    constexpr Vec2 start{92, -10}, way{120, -430};
    constexpr float leap = 150;
    age += Clock::Delta();
    const float share = std::min(age / SECONDS, 1.0f);
    disc->SetRotation(age < shakeSeconds ? 9 * (1 - age / shakeSeconds) * std::sin(age * 50) : 0);
    // Rises slightly, then falls: at half the time it stands at {152, -80}.
    Host().SetPosition(start + Vec2{way.x * share, way.y * share * share + leap * share * (1 - share)});
    Host().SetRotation(-10 * share);
    Host().Get<Label>()->color.a = std::min(1.0f, 3 * (1 - share));
    if (share >= 1) Host().SetActive(false);
}
