/*
 * Drives a FixedCoroutineManager with frames far longer than its tick and checks when repeated,
 * next-tick and delayed steps run.
 */
#include "devtools/trials/FixedCoroutineManager.h"
#include "tests/core/DrivenWorld.h"

using FixedCoroutinesTest = DrivenWorld;

TEST_F(FixedCoroutinesTest, RunAsOftenHoweverFewFramesThereAre) {
    auto& manager = Object::Create("fixed steps").Add<FixedCoroutineManager>();
    int steps = 0, lateSteps = 0;
    FixedCoroutine& counting = manager.Add({[&steps](FixedCoroutine&) { ++steps; }});
    int stepsAtOnce = -1, stepsAfterDelay = -1;
    manager.RunOnNextTick([&] { stepsAtOnce = steps; });
    manager.RunAfterDelay([&] { stepsAfterDelay = steps; }, 0.1);
    EXPECT_EQ(stepsAtOnce, 0) << "within the call";

    // Half a second gives 25 ticks, so a tick is 0.02 s and the delay of 0.1 s is 5 of them.
    Frames(2, 0.25);
    EXPECT_EQ(manager.Ticks(), 25);
    EXPECT_EQ(steps, 25);
    EXPECT_EQ(stepsAfterDelay, 5) << "once, and before what was there earlier";

    manager.RunAfterDelay([&] { manager.Add({[&lateSteps](FixedCoroutine&) { ++lateSteps; }}); }, 0);
    manager.Stop(counting);
    // 0.07 s holds three whole ticks: the first adds the coroutine, the other two run it.
    Frames(1, 0.07);
    EXPECT_EQ(steps, 25);
    EXPECT_EQ(lateSteps, 2) << "what a step adds waits for the next one";
}
