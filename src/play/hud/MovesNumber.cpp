#include "play/hud/MovesNumber.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/tween/Easing.h"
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
}
