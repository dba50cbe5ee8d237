#include "play/hud/MovesNumber.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/tween/Easing.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Object.h"
#include "engine/time/Clock.h"

static const Registered<MovesNumber> registered("MovesNumber");

void MovesNumber::Show(bool isPanicking) {
    if (!isPanicking || !throbs) age = 0;
    throbs = isPanicking;
}

void MovesNumber::OnUpdate() {
    constexpr float popTime = 0.5f;
    age += Clock::Delta();
    if (throbs) {
        const float swing = (1 - std::cos(age * std::numbers::pi_v<float> / popTime)) / 2;
        Host().SetScale(1 + 0.1f * swing);
    } else {
        Host().SetScale(Eased(Ease::easeOutCubic, 1.5f, 1.0f, std::min(age / popTime, 1.0f)));
    }
    alarm = std::clamp(alarm + (throbs ? 3 : -3) * Clock::Delta(), 0.0f, 1.0f);
    if (auto* disc = Host().Parent()->Get<Sprite>()) disc->color = Lerp({}, Color::FromHex(0xff8a72), alarm);
}
