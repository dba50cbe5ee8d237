/*
 * Shows a factor that grows and fades for 0.6 seconds and then goes back to its pool. Leap sets up
 * everything that an earlier use may have left behind, and OnUpdate drives scale and alpha from
 * the age.
 */
#include "play/popups/MultiplierNotification.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/tween/Easing.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/time/Clock.h"
#include "play/board/ElementColors.h"

REGISTER(MultiplierNotification);

namespace {

constexpr float growTime = 0.6f;
constexpr float fadeDelay = 0.1f;
// Delay and fade add up to growTime, so the label is just transparent when it despawns.
constexpr float multiplierFade = 0.5f;

}  // namespace

void MultiplierNotification::Describe(Class<MultiplierNotification>& c) {
    PoolObject::Describe(c);
    c.Field("label", &MultiplierNotification::label);
}

void MultiplierNotification::OnCreate() {
    NotificationCenter::AddListener({this, &MultiplierNotification::OnDespawnTiles}, NotificationType::DespawnTiles);
}

void MultiplierNotification::Leap(int multiplier, Object& parent, Vec2 place) {
    Host().SetParent(&parent);
    Host().SetPosition(place);
    Host().SetRotation(static_cast<float>(Random::Below(60) - 30));
    label->SetText(Text("x", multiplier));
    label->color = ColorOfMultiplier(multiplier);
    age = 0;
    // Applies scale and alpha at once, otherwise those of the last use could show for a frame.
    OnUpdate();
}

void MultiplierNotification::OnUpdate() {
    age += Clock::Delta();
    if (age >= growTime) return Despawn();
    Host().SetScale(Eased(Ease::easeOutCubic, 0.0f, 2.5f, age / growTime));
    // Opaque up to 0.1 seconds, half gone at 0.35.
    label->color.a = std::clamp(1 - (age - fadeDelay) / multiplierFade, 0.0f, 1.0f);
}
