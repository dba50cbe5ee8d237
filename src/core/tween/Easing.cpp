/*
 * Holds the curves as plain functions of one float and hands them out by their number in Ease.
 * Most are built from one slow start by the templates Out and InOut, so a change to such a curve
 * changes its mirror images too. The functions keep no state, and their pointers can be held for
 * as long as one likes.
 */
#include "core/tween/Easing.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/base/Log.h"

namespace {

constexpr float pi = std::numbers::pi_v<float>;

// Each kind is written once, as the curve that starts slowly; the others are its mirror images.
template <EasingFunction In>
float Out(float t) {
    // For the square at 0.25: 1 - 0.75 * 0.75 = 0.4375.
    return 1 - In(1 - t);
}
template <EasingFunction In>
float InOut(float t) {
    // Two half-size copies that meet at 0.5. The square at 0.25 gives 0.5 * 0.5 / 2 = 0.125.
    return t < 0.5f ? In(2 * t) / 2 : 1 - In(2 - 2 * t) / 2;
}

template <int power>
float Power(float t) {
    float result = t;
    for (int i = 1; i < power; ++i) result *= t;
    return result;
}

float Sine(float t) { return 1 - std::cos(t * pi / 2); }
float Expo(float t) { return std::exp2(10 * (t - 1)); }
// The max keeps the root from turning into NaN when t lies a little beyond 1.
float Circ(float t) { return 1 - std::sqrt(std::max(0.0f, 1 - t * t)); }

float Linear(float t) { return std::clamp(t, 0.0f, 1.0f); }

float Spring(float t) {
    // Linear serves as the clamp: beyond 1 the power below would have a negative base and give
    // NaN.
    const float u = Linear(t);
    const float swing = std::sin(u * pi * (0.2f + 2.5f * u * u * u)) * std::pow(1 - u, 2.2f);
    return (swing + u) * (1 + 1.2f * (1 - u));
}

// Four parabolas of the same steepness, with their lowest points at `middle / span`. They meet at
// 1: at t = 1 / 2.75 the first gives 1, and the second 0.25 + 0.75.
float OutBounce(float t) {
    constexpr float span = 2.75f;
    const auto arc = [t](float middle, float height) {
        const float u = t - middle / span;
        return 7.5625f * u * u + height;
    };
    if (t < 1 / span) return arc(0, 0);
    if (t < 2 / span) return arc(1.5f, 0.75f);
    if (t < 2.5f / span) return arc(2.25f, 0.9375f);
    return arc(2.625f, 0.984375f);
}
float InBounce(float t) { return Out<OutBounce>(t); }

constexpr float overshoot = 1.70158f;
constexpr float overshootOfBoth = 2.5949094f;
// The amount is part of the type, since a plain function pointer can't carry a number along.
template <const float& amount>
float Back(float t) {
    // Below zero until t passes amount / (amount + 1), about 0.63 for the smaller amount.
    return t * t * ((amount + 1) * t - amount);
}

// The swing of the elastic curves: a period of 0.3, a quarter of it ahead.
float Swing(float u) { return std::sin((u - 0.075f) * 2 * pi / 0.3f); }
float InElastic(float t) {
    if (t == 0 || t == 1) return t;
    return -std::exp2(10 * (t - 1)) * Swing(t - 1);
}
float OutElastic(float t) {
    // The formula would end near 1.0005; returning t makes both ends exact.
    if (t == 0 || t == 1) return t;
    return 1 + std::exp2(-10 * t) * Swing(t);
}
float InOutElastic(float t) {
    if (t == 0 || t == 1) return t;
    // From -1 to 1. Both halves give 0.5 at 0, so the curve has no jump.
    const float u = 2 * t - 1;
    if (u < 0) return -std::exp2(10 * u) * Swing(u) / 2;
    return 1 + std::exp2(-10 * u) * Swing(u) / 2;
}

// In the order of Ease.
constexpr std::array<EasingFunction, easeCount> curves = {
    Power<2>,
    Out<Power<2>>,
    InOut<Power<2>>,  //
    Power<3>,
    Out<Power<3>>,
    InOut<Power<3>>,  //
    Power<4>,
    Out<Power<4>>,
    InOut<Power<4>>,  //
    Power<5>,
    Out<Power<5>>,
    InOut<Power<5>>,  //
    Sine,
    Out<Sine>,
    InOut<Sine>,  //
    Expo,
    Out<Expo>,
    InOut<Expo>,  //
    Circ,
    Out<Circ>,
    InOut<Circ>,  //
    Linear,
    Spring,  //
    InBounce,
    OutBounce,
    InOut<InBounce>,  //
    Back<overshoot>,
    Out<Back<overshoot>>,
    InOut<Back<overshootOfBoth>>,  //
    InElastic,
    OutElastic,
    InOutElastic,
};

}  // namespace

// A new curve needs its entry at the same place in Ease and `curves`, and a higher easeCount.
// Raising only the count would leave a null pointer at the end.
EasingFunction GetEasingFunction(Ease ease) {
    const auto index = static_cast<std::size_t>(ease);
    if (index < curves.size()) return curves[index];
    Log::Error("Easing function ", index, " not found");
    return Linear;
}
