/*
 * Compares Eased with a table of values for each curve, then looks at the exact ends, at positions
 * beyond them and at a curve that doesn't exist. The table is the measure here: a curve that
 * differs from its row is what has to change, not the row.
 */
#include "core/tween/Easing.h"

#include <gtest/gtest.h>

#include "engine/base/Geometry.h"
#include "engine/base/Log.h"

namespace {

using enum Ease;

// One curve with its expected values on the way from 0 to 1; they may lie outside that range, as
// for the back and elastic curves.
struct Row {
    Ease ease;
    float at10, at30, at80, at95;  // per cent of the way
};

// Worked out apart from the code, from the published equations.
constexpr Row rows[] = {
    {easeInQuad, 0.01000f, 0.09000f, 0.64000f, 0.90250f},
    {easeOutQuad, 0.19000f, 0.51000f, 0.96000f, 0.99750f},
    {easeInOutQuad, 0.02000f, 0.18000f, 0.92000f, 0.99500f},
    {easeInCubic, 0.00100f, 0.02700f, 0.51200f, 0.85737f},
    {easeOutCubic, 0.27100f, 0.65700f, 0.99200f, 0.99987f},
    {easeInOutCubic, 0.00400f, 0.10800f, 0.96800f, 0.99950f},
    {easeInQuart, 0.00010f, 0.00810f, 0.40960f, 0.81451f},
    {easeOutQuart, 0.34390f, 0.75990f, 0.99840f, 0.99999f},
    {easeInOutQuart, 0.00080f, 0.06480f, 0.98720f, 0.99995f},
    {easeInQuint, 0.00001f, 0.00243f, 0.32768f, 0.77378f},
    {easeOutQuint, 0.40951f, 0.83193f, 0.99968f, 1.00000f},
    {easeInOutQuint, 0.00016f, 0.03888f, 0.99488f, 0.99999f},
    {easeInSine, 0.01231f, 0.10899f, 0.69098f, 0.92154f},
    {easeOutSine, 0.15643f, 0.45399f, 0.95106f, 0.99692f},
    {easeInOutSine, 0.02447f, 0.20611f, 0.90451f, 0.99384f},
    {easeInExpo, 0.00195f, 0.00781f, 0.25000f, 0.70711f},
    {easeOutExpo, 0.50000f, 0.87500f, 0.99609f, 0.99862f},
    {easeInOutExpo, 0.00195f, 0.03125f, 0.99219f, 0.99902f},
    {easeInCirc, 0.00501f, 0.04606f, 0.40000f, 0.68775f},
    {easeOutCirc, 0.43589f, 0.71414f, 0.97980f, 0.99875f},
    {easeInOutCirc, 0.01010f, 0.10000f, 0.95826f, 0.99749f},
    {linear, 0.10000f, 0.30000f, 0.80000f, 0.95000f},
    {spring, 0.31288f, 0.76142f, 0.97236f, 1.00795f},
    {easeInBounce, 0.01188f, 0.06937f, 0.69750f, 0.98109f},
    {easeOutBounce, 0.07563f, 0.68062f, 0.94000f, 0.98453f},
    {easeInOutBounce, 0.03000f, 0.04500f, 0.88625f, 0.99406f},
    {easeInBack, -0.01431f, -0.08020f, 0.29420f, 0.78059f},
    {easeOutBack, 0.40883f, 0.90713f, 1.04645f, 1.00392f},
    {easeInOutBack, -0.03752f, -0.07883f, 1.09256f, 1.01118f},
    {easeInElastic, 0.00195f, -0.00391f, -0.12500f, 0.35355f},
    {easeOutElastic, 1.25000f, 0.87500f, 1.00195f, 0.99931f},
    {easeInOutElastic, -0.00098f, -0.01563f, 0.99219f, 0.99902f},
};

TEST(EasingTest, CurvesFollowTheirEquations) {
    // A new curve without a row stops the build here. Only the number is compared, so a row
    // entered twice in place of another would pass.
    static_assert(std::size(rows) == easeCount);
    for (const Row& row : rows) {
        SCOPED_TRACE(static_cast<int>(row.ease));
        // The table is rounded to five places, which may be off by 0.000005; the tolerance leaves
        // some room for float arithmetic on top.
        EXPECT_NEAR(Eased(row.ease, 0.0f, 1.0f, 0.1f), row.at10, 2e-5f);
        EXPECT_NEAR(Eased(row.ease, 0.0f, 1.0f, 0.3f), row.at30, 2e-5f);
        EXPECT_NEAR(Eased(row.ease, 0.0f, 1.0f, 0.8f), row.at80, 2e-5f);
        EXPECT_NEAR(Eased(row.ease, 0.0f, 1.0f, 0.95f), row.at95, 2e-5f);
    }
}

TEST(EasingTest, OnlyTheExponentialCurvesFallShortAtTheEnds) {
    for (const Row& row : rows) {
        SCOPED_TRACE(static_cast<int>(row.ease));
        // The exponential curve is 2 to the power of 10 * (t - 1), which at 0 gives 1/1024 instead
        // of 0. The curve that eases in and out runs it at half the height, hence 1/2048 at both
        // ends.
        const float atStart = row.ease == easeInExpo ? 1 / 1024.0f : row.ease == easeInOutExpo ? 1 / 2048.0f : 0;
        const float atEnd = row.ease == easeOutExpo ? 1 / 1024.0f : row.ease == easeInOutExpo ? 1 / 2048.0f : 0;
        EXPECT_NEAR(Eased(row.ease, 0.0f, 1.0f, 0.0f), atStart, 1e-6f);
        EXPECT_NEAR(Eased(row.ease, 0.0f, 1.0f, 1.0f), 1 - atEnd, 1e-6f);
    }
}

TEST(EasingTest, BeyondTheEnds) {
    // The linear curve stops at its end: without that, 1.5 of the way from 2 to 4 would be 5.
    EXPECT_FLOAT_EQ(Eased(linear, 2.0f, 4.0f, 1.5f), 4);
    // This one isn't held back: 1.5 squared is 2.25.
    EXPECT_FLOAT_EQ(Eased(easeInQuad, 0.0f, 1.0f, 1.5f), 2.25f);
    // Both parts of a vector use the same share, 0.5 squared = 0.25, so (1, 4) gives (0.25, 1).
    EXPECT_EQ(Eased(easeInQuad, Vec2{0, 0}, Vec2{1, 4}, 0.5f), (Vec2{0.25f, 1}));

    Log::Capture log;
    // The table has 32 rows, so 32 is one past the last curve. It falls back to the linear value
    // and logs the number.
    EXPECT_FLOAT_EQ(Eased(static_cast<Ease>(32), 0.0f, 1.0f, 0.25f), 0.25f);
    EXPECT_TRUE(log.Has("32"));
}

}  // namespace
