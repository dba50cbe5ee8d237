/*
 * Scales the number by age and colours it by alarm. Show chooses between pop and throb, and
 * OnUpdate carries both on from frame to frame.
 */
#include "play/hud/MovesNumber.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/tween/Easing.h"
#include "engine/time/Clock.h"

REGISTER(MovesNumber);

void MovesNumber::Show(bool isPanicking) {
    // A change during a panic leaves age alone, so the throb runs on without a jerk.
    if (!isPanicking || !throbs) age = 0;
    throbs = isPanicking;
}

void MovesNumber::OnUpdate() {
    constexpr float popTime = 0.5f;
    age += Clock::Delta();
    if (throbs) {
        // Goes from 0 to 1 and back within a second, so the scale swings between 1 and 1.1.
        const float swing = (1 - std::cos(age * std::numbers::pi_v<float> / popTime)) / 2;
        number->Host().SetScale(1 + 0.1f * swing);
    } else {
        number->Host().SetScale(Eased(Ease::easeOutCubic, 1.5f, 1.0f, std::min(age / popTime, 1.0f)));
    }
    const float wanted = throbs ? 1.0f : 0.0f;
    if (alarm == wanted) return;
    // A full change takes a third of a second. The clamp lands exactly on the wanted value, which
    // ends the work above.
    alarm += std::clamp(wanted - alarm, -3 * Clock::Delta(), 3 * Clock::Delta());
    ShowAlarm();
}

void MovesNumber::ShowAlarm() {
    static const Color brown = Color::FromHex(0x5a2a10), paleBrown = Color::FromHex(0x8a4312);
    static const Color deepRed = Color::FromHex(0x8e1f33);
    redDisc->color.a = alarm;
    number->color = Lerp(brown, {}, alarm);
    number->outline = 12 * alarm;
    caption->color = Lerp(paleBrown, {}, alarm);
    caption->outline = 5 * alarm;
    number->outlineColor = caption->outlineColor = deepRed;
}

void MovesNumber::Describe(Class<MovesNumber>& c) {
    c.Field("number", &MovesNumber::number);
    c.Field("redDisc", &MovesNumber::redDisc);
    c.Field("caption", &MovesNumber::caption);
}
