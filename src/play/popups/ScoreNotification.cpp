/*
 * Lets a number rise from where it was earned, swell and fade within 0.6 seconds, then returns it
 * to its pool. Rise sets text, size, place and colour mode for one use, and OnUpdate derives the
 * rest from the age. Words share currentHue, so each takes up the colour wheel where the last one
 * left it.
 */
#include "play/popups/ScoreNotification.h"

#include <algorithm>
#include <cmath>

#include "core/messages/NotificationCenter.h"
#include "core/tween/Easing.h"
#include "engine/draw/UiFrame.h"
#include "engine/time/Clock.h"
#include "play/board/BoardLayout.h"
#include "ports/MessagePayloads.h"

REGISTER(ScoreNotification);

namespace {

constexpr float duration = 0.6f;
constexpr float riseTime = 0.35f;
constexpr float scoreFade = 0.2f;
constexpr float height = 100;
constexpr float ceiling = BoardLayout::halfBoard + 32;  // between the board and what stands over it

// Light enough for the dark outline of the numbers.
Color ColorOfHue(float hue) {
    const auto channel = [hue](float shift) {
        // Each channel is the same wave, shifted. Hue 0 gives 1 for the first and 0.45 for the
        // other two, a light red.
        const float wave = std::abs(std::fmod(hue * 6 + shift, 6.0f) - 3) - 1;
        return 0.45f + 0.55f * std::clamp(wave, 0.0f, 1.0f);
    };
    return {channel(0), channel(4), channel(2), 1};
}

}  // namespace

void ScoreNotification::Describe(Class<ScoreNotification>& c) {
    PoolObject::Describe(c);
    c.Field("label", &ScoreNotification::label);
    c.Field("isTotal", &ScoreNotification::isTotal);
}

void ScoreNotification::OnCreate() {
    // Kept because OnUpdate overwrites the label's colour, alpha included, every frame.
    plainColor = label->color;
    NotificationCenter::AddListener({this, &ScoreNotification::OnGameStart}, NotificationType::GameStart);
}

// The size of a total depends on the length of its text: 1 up to three characters, 1.4 for five,
// 1.6 from six on.
void ScoreNotification::Rise(const GameTextNotificationInfo& info, Object& parent, Vec2 place) {
    Host().SetParent(&parent);
    label->SetText(info.text);
    // A great move looks greater.
    size = isTotal ? 1 + 0.2f * (static_cast<float>(std::clamp<std::size_t>(info.text.size(), 3, 6)) - 3) : 1;
    // Needs the new text and size, as both decide how wide the number prints.
    HoldInsideScreen(place);
    start = place;
    age = 0;
    isOfWord = info.isOfWord;
    // A thirtieth of the wheel per word, so the colours repeat after thirty.
    if (isOfWord) hue = currentHue = std::fmod(currentHue + 1.0f / 30, 1.0f);
    OnUpdate();
}

void ScoreNotification::HoldInsideScreen(Vec2& place) const {
    const UiFrame* frame = Host().GetInParents<UiFrame>();
    if (!frame) return;
    // In a frame 1000 wide, a number 200 wide may lie up to 400 from the middle. One wider than
    // the frame gets no room and is put at 0.
    const float room = std::max(0.0f, (frame->Size().x - size * label->PrintedSize().x) / 2);
    place.x = std::clamp(place.x, -room, room);
}

void ScoreNotification::OnUpdate() {
    const float seconds = Clock::Delta();
    age += seconds;
    if (age >= duration) return Despawn();
    if (isTotal) hue = std::fmod(hue + seconds, 1.0f);  // any faster would flicker

    const float share = std::min(age / riseTime, 1.0f);
    const float risen = start.y + Eased(Ease::easeOutCubic, 0.0f, height, share);
    // A number that starts near the top stops at the ceiling, while its scale and fade go on.
    Host().SetPosition({start.x, std::min(risen, ceiling)});
    Host().SetScale(Eased(Ease::easeOutElastic, 0.0f, size, share));
    const Color color = isOfWord ? ColorOfHue(hue) : plainColor;
    // Opaque until 0.4 seconds, half transparent at 0.5.
    label->color = color.WithAlpha(std::min((duration - age) / scoreFade, 1.0f));
}
