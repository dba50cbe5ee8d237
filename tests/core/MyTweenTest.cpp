/*
 * Steps tweens through time by hand and compares the values they hand out with numbers worked out
 * beforehand. Count starts an even run from 0 to 10 whose callbacks append to values and raise
 * completions; Frames then lets time pass, and ExpectValues checks the whole list so far. Because
 * that list grows through a test, a later expectation repeats the earlier values, and a surplus
 * value fails it as surely as a wrong one. Other tests tween the object itself and read its
 * position, scale or rotation.
 */
#include "core/tween/MyTween.h"

#include <gmock/gmock.h>

#include <vector>

#include "tests/core/DrivenWorld.h"

namespace {

using testing::ElementsAre;
using testing::FloatNear;
using testing::Pointwise;

struct Mover : Component {};

// Frames last 0.1 s.
class MyTweenTest : public DrivenWorld {
  protected:
    MyTweenTest() { Frames(1); }

    // OnComplete is overwritten here, so one passed in options has no effect.
    int Count(float time, ValueOptions options = {}) {
        options.OnComplete = [this] { ++completions; };
        return MyTween::ValueTo(
            mover, 0, 10, time, [this](float value) { values.push_back(value); }, options);
    }
    void ExpectValues(const std::vector<float>& expected) {
        EXPECT_THAT(values, Pointwise(FloatNear(1e-3f), expected));
    }

    // Must stay above mover, whose initialiser adds the component to this object.
    Object& object = Object::Create("mover");
    Mover& mover = object.Add<Mover>();
    std::vector<float> values;
    int completions = 0;
};

TEST_F(MyTweenTest, RunsFromTheStartingCallToTheEndValueAndCompletesAFrameLater) {
    // The first step is taken within the call: 0.1 s of 0.25 s gives 4. The next frames give 8 and
    // then 10, as 0.3 s is held at the end.
    Count(0.25f);
    ExpectValues({4});
    Frames(2);
    ExpectValues({4, 8, 10});
    EXPECT_EQ(completions, 0);
    Frames(1);
    EXPECT_EQ(completions, 1);
    Frames(3);
    ExpectValues({4, 8, 10});
}

TEST_F(MyTweenTest, LoopsCountPassesAndSwings) {
    struct Case {
        Loop loop;
        int count;
        std::vector<float> expected;
        int completions;
    };
    // One frame is 0.1 / 0.15 of a pass, or 6.667. A looping run that has passes left goes to 0
    // where the pass ends, so 10 appears only in the last one. One ping-pong count is a swing
    // there and back. Count 0 means a single pass for loop but no end for pingPong, whose eight
    // values are those of the call and seven frames.
    const Case cases[] = {
        {Loop::loop, 2, {6.667f, 0, 6.667f, 10}, 1},
        {Loop::loop, 0, {6.667f, 10}, 1},
        {Loop::pingPong, 1, {6.667f, 10, 3.333f, 0}, 1},
        {Loop::pingPong, 0, {6.667f, 10, 3.333f, 0, 6.667f, 10, 3.333f, 0}, 0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << static_cast<int>(c.loop) << " " << c.count);
        values.clear();
        completions = 0;
        const int id = Count(0.15f, {.loop = c.loop, .numOfLoops = c.count});
        Frames(7);
        ExpectValues(c.expected);
        EXPECT_EQ(completions, c.completions);
        // The endless case is still running here and would go on adding values.
        MyTween::StopAnimation(mover, id);
        Frames(2);
    }
}

TEST_F(MyTweenTest, WithoutADurationTheEndValueComesAtOnce) {
    Clock::HoldScale("pause", 0);
    Frames(1);
    // Neither the missing duration nor the halted clock keeps the end value from coming within the
    // call; only the completion waits for the next frame.
    Count(0);
    ExpectValues({10});
    Frames(1);
    EXPECT_EQ(completions, 1);
    Clock::ReleaseScale("pause");
}

TEST_F(MyTweenTest, StoppingKeepsTheValueButNotDuringTheDelay) {
    const int running = Count(1);
    const int delayed = Count(0.15f, {.delay = 0.3f});
    Frames(1);
    MyTween::StopAnimation(mover, running);
    // Has no effect, as this tween is still in its delay: it later delivers 6.667 and 10 and
    // accounts for the single completion. The running one stays at 2.
    MyTween::StopAnimation(mover, delayed);
    Frames(1);
    ExpectValues({1, 2});
    Frames(4);
    ExpectValues({1, 2, 6.667f, 10});
    EXPECT_EQ(completions, 1);
}

TEST_F(MyTweenTest, ATweenCanStopItselfFromItsOwnUpdate) {
    int id = 0;
    id = MyTween::ValueTo(mover, 0, 10, 1, [&](float value) {
        values.push_back(value);
        // The first value arrives before ValueTo has returned, while id is still 0 and there is
        // nothing to stop yet. The second value, 2, is the one that stops the tween.
        if (id) MyTween::StopAnimation(mover, id);
    });
    Frames(4);
    ExpectValues({1, 2});
}

TEST_F(MyTweenTest, IdsCountUpAndEqualEndsCompleteAtOnce) {
    const int first = Count(1);
    // With equal ends nothing runs: the id is 0, completion comes within the call, and no number
    // is used up, so the next tween gets first + 1.
    EXPECT_EQ(MyTween::ValueTo(mover, 3, 3, 1, [](float) {}, {.OnComplete = [this] { ++completions; }}), 0);
    EXPECT_EQ(completions, 1);
    EXPECT_EQ(MyTween::MoveTo(mover, {1, 1}, 1), first + 1);
}

TEST_F(MyTweenTest, PausesHoldGameTimeOnly) {
    Clock::HoldScale("pause", 0);
    Frames(1);
    MyTween::MoveXTo(mover, 10, 1, {.ease = Ease::linear});
    MyTween::ScaleXTo(mover, 11, 1, {.ease = Ease::linear, .useRealTime = true});
    Frames(5);
    Clock::ReleaseScale("pause");
    EXPECT_FLOAT_EQ(object.Position().x, 0);
    // Half of the real second has gone by, and 6 is half way from 1 to 11.
    EXPECT_NEAR(object.Scale().x, 6, 1e-3f);
}

TEST_F(MyTweenTest, MovesInWorldOrLocalPlaceAndTakesEndsAtTheCall) {
    Object& parent = Object::Create("parent");
    parent.SetPosition({100, 0});
    object.SetParent(&parent);

    MyTween::MoveTo(mover, {50, 20}, 0.1f);
    Frames(2);
    // World x 50 under a parent at 100 is local x -50.
    EXPECT_EQ(object.Position(), (Vec2{-50, 20}));

    MyTween::MoveBy(mover, {5, 5}, 0.1f, {.delay = 0.2f});
    // The end was fixed at the call as 50 + 5 = 55 in the world. Reckoned from this new place,
    // once the delay is over, it would be 105.
    object.SetPosition({0, 0});
    Frames(5);
    EXPECT_NEAR(object.WorldPosition().x, 55, 1e-3f);

    MyTween::MoveFrom(mover, {1, 1}, 0.1f, {.delay = 0.2f, .coordinateSystem = CoordinateSystem::Local});
    // The start is taken up at once in spite of the delay. The way then leads back to where the
    // object stood, world 55 or local -45.
    EXPECT_EQ(object.Position(), (Vec2{1, 1}));
    Frames(5);
    EXPECT_NEAR(object.Position().x, -45, 1e-3f);
}

TEST_F(MyTweenTest, TurnsTheShortWayAndNeverPastTheEnd) {
    object.SetRotation(350);
    // From 350 the short way to 10 is 20 degrees forward, so the end is 370. This ease swings
    // beyond its end by nature, yet the farthest angle seen must still be 370.
    MyTween::RotateTo(mover, 10, 0.5f, {.ease = Ease::easeOutBack, .coordinateSystem = CoordinateSystem::Local});
    float farthest = 0;
    for (int i = 0; i < 7; ++i) {
        farthest = std::max(farthest, object.Rotation());
        Frames(1);
    }
    EXPECT_NEAR(farthest, 370, 1e-3f);
    EXPECT_NEAR(object.Rotation(), 370, 1e-3f);
}

TEST_F(MyTweenTest, EndsWithItsObject) {
    Count(0.5f);
    object.SetActive(false);
    object.SetActive(true);
    Frames(8);
    EXPECT_EQ(values.size(), 1u);
    EXPECT_EQ(completions, 0);
    object.SetActive(false);
    // A tween begun on a hidden object still gets an id, but delivers no value.
    EXPECT_GT(Count(0.5f), 0);
    EXPECT_EQ(values.size(), 1u);
}

TEST_F(MyTweenTest, WhatAlwaysArrivesDoesSoWhereItsObjectIsHiddenOnTheWay) {
    for (const float delay : {0.0f, 0.3f}) {
        values.clear();
        Count(0.5f, {.delay = delay, .alwaysArrives = true});
        Frames(1);
        object.SetActive(false);
        // Hiding delivers the end value within SetActive, even while the tween is still waiting
        // out its delay.
        EXPECT_EQ(values.back(), 10);
        object.SetActive(true);
        Frames(8);
        EXPECT_EQ(values.back(), 10);
    }
    // An explicit stop outranks alwaysArrives, and so does destroying the object below. Arriving
    // through hiding does not count as completing either, hence no completions at the end.
    MyTween::StopAnimation(mover, Count(0.5f, {.alwaysArrives = true}));
    Frames(3);
    EXPECT_LT(values.back(), 10);
    Count(0.5f, {.alwaysArrives = true});
    const std::size_t before = values.size();
    object.Destroy();
    EXPECT_EQ(values.size(), before);
    EXPECT_EQ(completions, 0);
}

}  // namespace
