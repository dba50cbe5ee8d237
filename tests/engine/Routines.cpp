/*
 * Checks coroutines that components start and that wait for a time, a condition, the next frame or
 * the end of one. The actor's coroutines note their passage in one shared list; the tests start
 * them, move time on with RunFrame and compare the list, order included. A note's place therefore
 * tells whether it was made inside the starting call or in a later frame. The last test steps a
 * runner of its own instead.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"
#include "engine/time/RoutineRunner.h"

namespace {

std::vector<std::string> events;

struct Actor : Component {
    bool door = false;

    Routine Say(std::string what, double seconds) {
        events.push_back(what + " begins");
        co_await Seconds(seconds);
        events.push_back(what + " ends");
    }
    Routine Outer() {
        events.push_back("outer");
        co_await Say("inner", 0);
        events.push_back("outer again");
    }
    Routine WaitForDoor() {
        co_await Until([this] { return door; });
        events.push_back("through the door");
    }
    Routine HideItself() {
        Host().SetActive(false);
        events.push_back("runs on");
        co_await NextFrame();
        events.push_back("never");
    }
    Routine Fail() {
        co_await NextFrame();
        throw std::runtime_error("lost the thread");
    }
    Routine WaitForTrouble() {
        // The return type is written out because a body that only throws would make the lambda
        // return void, and a condition has to give a bool.
        co_await Until([]() -> bool { throw std::runtime_error("the bell fell down"); });
        events.push_back("never");
    }
    Routine AtEndOfFrame() {
        co_await EndOfFrame();
        events.push_back("end of frame");
    }
    void OnLateUpdate() override {
        if (notesLate) events.push_back("late");
    }
    bool notesLate = false;
};

class Routines : public testing::Test {
  protected:
    void SetUp() override {
        Clock::DriveByHand();
        events.clear();
        actor = Object::Create("actor").Add<Actor>();
    }
    void TearDown() override { World::Clear(); }
    using Events = std::vector<std::string>;
    // Hands the list over and leaves it empty, so the next check sees only what came after this
    // one.
    static Events Taken() { return std::exchange(events, {}); }

    Handle<Actor> actor;
};

TEST_F(Routines, TheFirstStretchRunsInsideTheStartingCallAndAWaitOfZeroCostsAFrame) {
    actor->Start(actor->Say("a", 0));
    EXPECT_EQ(Taken(), Events{"a begins"});
    RunFrame();
    EXPECT_EQ(Taken(), Events{"a ends"});
}

TEST_F(Routines, ThoseOfARemovedComponentEndWithTheCall) {
    actor->Start(actor->Say("a", 0));
    actor->Remove();
    RunFrame();
    EXPECT_EQ(Taken(), Events{"a begins"});
}

TEST_F(Routines, ThoseDueTogetherResumeInTheOrderInWhichTheyBeganToWaitOverAllOwners) {
    Actor& other = Object::Create("other").Add<Actor>();
    other.Start(other.Say("long", 0.1));
    actor->Start(actor->Say("short", 0.05));
    other.Start(other.Say("third", 0.1));
    Taken();
    // All three waits end within this one frame of 0.2. Sorted by due time, short at 0.05 would
    // come first; the expected order is that of the starts, across both actors.
    RunFrame(0.2);
    EXPECT_EQ(Taken(), (Events{"long ends", "short ends", "third ends"}));
}

TEST_F(Routines, HidingTheOwnerDropsThemForGoodDisablingTheComponentDoesNot) {
    actor->Start(actor->Say("kept", 0));
    actor->SetEnabled(false);
    RunFrame();
    EXPECT_EQ(Taken().back(), "kept ends");

    actor->Start(actor->Say("dropped", 0));
    actor->Host().SetActive(false);
    // A hidden owner refuses the start altogether: not even the first stretch runs, so no
    // beginning is noted.
    actor->Start(actor->Say("not even begun", 0));
    actor->Host().SetActive(true);
    RunFrame();
    RunFrame();
    EXPECT_EQ(Taken(), Events{"dropped begins"});
}

TEST_F(Routines, ARoutineThatHidesItsOwnerRunsOnToItsNextWait) {
    actor->Start(actor->HideItself());
    // Shown again before the next frame, so a coroutine that was merely held back would go on and
    // add its last note.
    actor->Host().SetActive(true);
    RunFrame();
    EXPECT_EQ(Taken(), Events{"runs on"});
}

TEST_F(Routines, OneRunsInsideAnotherAndConditionsAreTestedOnceAFrame) {
    actor->Start(actor->Outer());
    actor->Start(actor->WaitForDoor());
    // Setting the door wakes nobody: the note comes only with the next frame, when the condition
    // is tested.
    actor->door = true;
    EXPECT_EQ(Taken(), (Events{"outer", "inner begins"}));
    RunFrame();
    EXPECT_EQ(Taken(), (Events{"inner ends", "outer again", "through the door"}));
}

TEST_F(Routines, PausedGameTimeHoldsThemRealTimeDoesNot) {
    struct Sleeper : Component {
        Routine Real() {
            co_await RealSeconds(0.05);
            events.push_back("real");
        }
    };
    Sleeper& sleeper = Object::Create("sleeper").Add<Sleeper>();
    actor->Start(actor->Say("game", 0.05));
    sleeper.Start(sleeper.Real());
    Taken();
    Clock::HoldScale("pause menu", 0);
    Clock::HoldScale("fast-forward", 3);
    RunFrame(0.1);
    EXPECT_EQ(Taken(), Events{"real"});
    Clock::ReleaseScale("pause menu");
    // Only the hold of 3 is left, so 0.02 counts as 0.06 of game time and passes the 0.05 that the
    // wait needs; unscaled it would fall short.
    RunFrame(0.02);
    EXPECT_EQ(Taken(), Events{"game ends"}) << "three times as fast";
    Clock::ReleaseScale("fast-forward");
    EXPECT_EQ(Clock::Scale(), 1);
}

TEST_F(Routines, EndOfFrameComesAfterEverybodysLateStep) {
    actor->notesLate = true;
    actor->Start(actor->AtEndOfFrame());
    RunFrame();
    EXPECT_EQ(Taken(), (Events{"late", "end of frame"}));
}

TEST_F(Routines, AnErrorEndsOnlyTheOneRoutine) {
    actor->Start(actor->Fail());
    actor->Start(actor->Say("other", 0));
    const Log::Capture log;
    RunFrame();
    EXPECT_TRUE(log.Has("lost the thread"));
    EXPECT_EQ(events.back(), "other ends");

    actor->Start(actor->WaitForTrouble());
    actor->Start(actor->Say("third", 0));
    // The second frame gives the failed coroutine a chance to go on; "third ends" must still be
    // the last note.
    RunFrame();
    RunFrame();
    EXPECT_TRUE(log.Has("the bell fell down"));
    EXPECT_EQ(events.back(), "third ends");
}

TEST_F(Routines, TheyEndWhenStoppedByIdOrAllTogether) {
    const RoutineId one = actor->Start(actor->Say("one", 0));
    actor->Start(actor->Say("two", 0));
    EXPECT_TRUE(one.IsRunning());
    actor->Stop(one);
    EXPECT_FALSE(one.IsRunning());
    RunFrame();
    EXPECT_EQ(Taken(), (Events{"one begins", "two begins", "two ends"}));
    actor->Start(actor->Say("three", 0));
    actor->StopAll();
    RunFrame();
    EXPECT_EQ(Taken(), Events{"three begins"});
}

TEST(LevelRoutines, WaitsAreWholeStepsAtLeastOne) {
    struct Level {
        RoutineRunner runner{1.0 / 30};
        // Declared after the runner it refers to, so it is built later and destroyed earlier.
        RoutineOwner routines{runner};
        int resumedAt[4] = {};
        int tick = 0;
        Routine Wait(int index, double seconds) {
            co_await Seconds(seconds);
            resumedAt[index] = tick;
        }
    } level;
    const double waits[] = {0, 0.1, 0.11, 2.0 / 30};
    for (int i = 0; i < 4; ++i) level.routines.Start(level.Wait(i, waits[i]));
    // Ticks count from 1, so a 0 left in resumedAt would mean not resumed. With steps of 1/30, 0.1
    // is three steps, 0.11 is 3.3 and rounds up to four, 2/30 is two, and 0 still costs one.
    for (level.tick = 1; level.tick < 10; ++level.tick) level.runner.Step();
    EXPECT_EQ(level.resumedAt[0], 1);
    EXPECT_EQ(level.resumedAt[1], 3);
    EXPECT_EQ(level.resumedAt[2], 4);
    EXPECT_EQ(level.resumedAt[3], 2);
}

}  // namespace
