// The 32 curves that shape motion. Each maps a fraction of the way (0 at the start, 1 at the end) to how much
// of the distance is covered; some overshoot, and the exponential ones fall 1/1024 short at an end.
#pragma once

enum class Ease : unsigned char {
    easeInQuad,
    easeOutQuad,
    easeInOutQuad,
    easeInCubic,
    easeOutCubic,
    easeInOutCubic,
    easeInQuart,
    easeOutQuart,
    easeInOutQuart,
    easeInQuint,
    easeOutQuint,
    easeInOutQuint,
    easeInSine,
    easeOutSine,
    easeInOutSine,
    easeInExpo,
    easeOutExpo,
    easeInOutExpo,
    easeInCirc,
    easeOutCirc,
    easeInOutCirc,
    linear,
    spring,
    easeInBounce,
    easeOutBounce,
    easeInOutBounce,
    easeInBack,
    easeOutBack,
    easeInOutBack,
    easeInElastic,
    easeOutElastic,
    easeInOutElastic,
};
inline constexpr int easeCount = 32;

using EasingFunction = float (*)(float t);

// An unknown number is logged and moves linearly.
EasingFunction GetEasingFunction(Ease ease);

// For motion without a tween: Eased(Ease::easeOutBack, from, to, t), with numbers, Vec2 or whatever scales.
template <class Value>
Value Eased(EasingFunction curve, Value from, Value to, float t) {
    return from + (to - from) * curve(t);
}
template <class Value>
Value Eased(Ease ease, Value from, Value to, float t) {
    return Eased(GetEasingFunction(ease), from, to, t);
}
