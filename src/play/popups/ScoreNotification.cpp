#include "play/popups/ScoreNotification.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/messages/NotificationCenter.h"
#include "core/tween/Easing.h"
#include "engine/base/Random.h"
#include "engine/draw/UiFrame.h"
#include "engine/time/Clock.h"

static const Registered<ScoreNotification> registered("ScoreNotification");

namespace {

constexpr float growTime = 0.35f;
constexpr float fadeTime = 0.35f;
constexpr float height = 100;
constexpr float sway = 5;

// Light enough for the dark outline of the numbers.
Color ColorOfHue(float hue) {
    const auto channel = [hue](float shift) {
        const float wave = std::abs(std::fmod(hue * 6 + shift, 6.0f) - 3) - 1;
        return 0.45f + 0.55f * std::clamp(wave, 0.0f, 1.0f);
    };
    return {channel(0), channel(4), channel(2), 1};
}

}  // namespace

void ScoreNotification::Describe(Class<ScoreNotification>& c) {
    PoolObject::Describe(c);
    c.Field("label", &ScoreNotification::label);
    c.Field("turnsItsHue", &ScoreNotification::turnsItsHue);
}

void ScoreNotification::OnCreate() {
    NotificationCenter::AddListener({this, &ScoreNotification::OnGameStart}, NotificationType::GameStart);
}

void ScoreNotification::Rise(const std::string& text, Object& parent, Vec2 place) {
    Host().SetParent(&parent);
    label->SetText(text);
    // A great move looks greater.
    size = turnsItsHue ? 1 + 0.2f * (static_cast<float>(std::clamp<std::size_t>(text.size(), 3, 6)) - 3) : 1;
    HoldInsideScreen(place);
    start = place;
    age = 0;
    duration = Random::Between(0.8f, 1.2f);
    swayPhase = Random::Between(0.0f, 2 * std::numbers::pi_v<float>);
    hue = currentHue = std::fmod(currentHue + 1.0f / 30, 1.0f);
    OnUpdate();
}

void ScoreNotification::HoldInsideScreen(Vec2& place) const {
    const UiFrame* frame = Host().GetInParents<UiFrame>();
    if (!frame) return;
    const float room = std::max(0.0f, (frame->Size().x - size * label->PrintedSize().x) / 2);
    place.x = std::clamp(place.x, -room, room);
}

void ScoreNotification::OnUpdate() {
    const float seconds = Clock::Delta();
    age += seconds;
    if (age >= duration) return Despawn();
    if (turnsItsHue) hue = std::fmod(hue + seconds, 1.0f);  // any faster would flicker

    const float x = sway * std::sin(swayPhase + 4 * std::numbers::pi_v<float> * age);
    Host().SetPosition(start + Vec2{x, Eased(Ease::easeInCubic, 0.0f, height, age / duration)});
    Host().SetScale(Eased(Ease::easeOutElastic, 0.0f, size, std::min(age / growTime, 1.0f)));
    label->color = ColorOfHue(hue).WithAlpha(std::min((duration - age) / fadeTime, 1.0f));
}
