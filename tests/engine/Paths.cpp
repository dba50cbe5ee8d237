/*
 * Samples a spline and a noise function at many places and checks their shape by its bounds: even
 * steps and points passed for the one, small changes and a wide range for the other.
 */
#include <gtest/gtest.h>

#include "engine/animation/Noise.h"
#include "engine/animation/Spline.h"
#include "engine/object/World.h"

namespace {

TEST(Paths, ASplinePassesItsPointsAtAnEvenPace) {
    Spline& spline = Object::Create("path").Add<Spline>();
    spline.points = {{0, 0}, {100, 0}, {100, 300}, {400, 300}};
    EXPECT_EQ(spline.At(0), (Vec2{0, 0}));
    EXPECT_NEAR(spline.At(1).x, 400, 0.01);
    float nearest = INFINITY;
    for (int i = 0; i < 100; ++i) {
        const float share = static_cast<float>(i) / 100;
        const float step = (spline.At(share + 0.01f) - spline.At(share)).Length();
        // Each hundredth of the way must cover a hundredth of the length, give or take a tenth of
        // that step.
        EXPECT_NEAR(step, spline.Length() / 100, spline.Length() / 1000);
        nearest = std::min(nearest, (spline.At(share) - Vec2{100, 300}).Length());
    }
    // Samples lie a hundredth of the length apart, so a point on the curve is at most half of that
    // from the nearest one.
    EXPECT_LT(nearest, spline.Length() / 200);
    World::Clear();
}

TEST(Paths, NoiseIsSmoothAndUsesItsWholeRange) {
    float lowest = 1;
    float highest = 0;
    for (int i = 0; i < 20000; ++i) {
        // Walks from -50 to nearly 150, so negative places are covered as well. The second
        // coordinate grows at another rate, which takes the walk across the plane at a slant.
        const float x = static_cast<float>(i) * 0.01f - 50;
        const float value = Noise(x, x * 0.37f);
        EXPECT_LT(std::abs(Noise(x + 0.01f, x * 0.37f) - value), 0.03f);
        lowest = std::min(lowest, value);
        highest = std::max(highest, value);
    }
    EXPECT_GE(lowest, 0);
    EXPECT_LT(lowest, 0.2f);
    EXPECT_GT(highest, 0.8f);
    EXPECT_LE(highest, 1);
}

}  // namespace
