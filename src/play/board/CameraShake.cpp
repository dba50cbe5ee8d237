/*
 * Moves its host by a random offset while there is intensity, and back to where it stood at the
 * start when that runs out. CameraShake messages add intensity, GamePause clears it, and OnUpdate
 * spends it.
 */
#include "play/board/CameraShake.h"

#include <algorithm>
#include <numbers>

#include "core/messages/NotificationCenter.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"

REGISTER(CameraShake);

void CameraShake::OnStart() {
    originPosition = Host().Position();
    NotificationCenter::AddListener({this, &CameraShake::OnCameraShake}, NotificationType::CameraShake);
    NotificationCenter::AddListener({this, &CameraShake::OnGamePause}, NotificationType::GamePause);
}

void CameraShake::OnCameraShake(const Notification& note) {
    const float amount = note.HasData() ? note.Get<float>() : 1;
    // Shakes add up, but no further than the cap: with the default fields, 70 and then 50 give
    // 100.
    intensity = std::min(intensity + amount * shakeFactor, maxIntensity);
}

void CameraShake::OnGamePause() {
    intensity = 0;
    Host().SetPosition(originPosition);
}

void CameraShake::OnUpdate() {
    if (intensity <= 0) return;
    const float angle = Random::Between(0, 2 * std::numbers::pi_v<float>);
    const float reach = intensity * Random::Value();
    intensity = std::max(0.0f, intensity - decay * Clock::Delta());
    // Once nothing is left the offset is zero, so the last step puts the host exactly at its
    // origin.
    const Vec2 offset = Vec2{std::cos(angle), std::sin(angle)} * (intensity > 0 ? reach : 0);
    Host().SetPosition(originPosition + offset);
}

void CameraShake::Describe(Class<CameraShake>& c) {
    c.Field("decay", &CameraShake::decay);
    c.Field("shakeFactor", &CameraShake::shakeFactor);
    c.Field("maxIntensity", &CameraShake::maxIntensity);
}
