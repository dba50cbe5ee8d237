/*
 * Plays short command scripts through the input and the frame loop and checks which fingers and
 * typed words come of them. Play carries the commands through a temporary file, then repeats three
 * steps: input moves on, the callback looks, the frame runs. It returns the state in which the
 * script was left.
 */
#include "engine/run/Script.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"

namespace {

class Scripts : public testing::Test {
  protected:
    void SetUp() override {
        Clock::DriveByHand();
        Window::SetSize({1000, 1000});
    }
    void TearDown() override {
        World::Clear();
        Input::Reset();
    }

    // Steps the script to its end and shows each frame's fingers to `look`.
    template <class Look>
    static Script::State Play(const std::string& commands, const Look& look) {
        const auto path = std::filesystem::temp_directory_path() / "isles_script_test.txt";
        std::ofstream(path) << commands;
        Script& script = Object::Create("script").Add<Script>();
        script.Play(path, ".");
        std::filesystem::remove(path);
        // Bounded at 100 frames: a script that hangs comes back as Running, which fails the checks
        // for Done and for Failed.
        for (int frame = 0; frame < 100 && script.Progress() == Script::State::Running; ++frame) {
            Input::Step();
            look(Input::Fingers());
            RunFrame(1.0 / 60);
        }
        return script.Progress();
    }
};

TEST_F(Scripts, APinchMovesTwoFingersApartAroundItsMiddle) {
    std::vector<float> distances;
    const auto state = Play("pinch 400 300 100 500\n", [&](std::span<const Finger> fingers) {
        if (fingers.size() != 2) return;
        const Vec2 middle = (fingers[0].position + fingers[1].position) * 0.5f;
        // The script gives 300 for the height and the fingers have 700, which is 1000 - 300 in the
        // window set up above: the two count from opposite edges.
        EXPECT_EQ(middle, (Vec2{400, 700}));
        distances.push_back((fingers[0].position - fingers[1].position).Length());
    });
    EXPECT_EQ(state, Script::State::Done);
    ASSERT_GT(distances.size(), 5u);
    EXPECT_TRUE(std::ranges::is_sorted(distances));
    EXPECT_FLOAT_EQ(distances.front(), 100);
    EXPECT_FLOAT_EQ(distances.back(), 500);
    EXPECT_FALSE(Input::IsHeld());
}

TEST_F(Scripts, TypedWordsArriveInOneFrame) {
    std::string typed;
    // Brackets mark off each frame, so words spread over two frames would read [five][ suns] and
    // not be found.
    Play("type \"five suns\"\n", [&](std::span<const Finger>) { typed += Text('[', Input::Typed(), ']'); });
    EXPECT_NE(typed.find("[five suns]"), typed.npos) << typed;
}

TEST_F(Scripts, ACommandThatMakesNoSenseEndsTheRun) {
    const Log::Capture quiet;
    for (const char* commands : {"pinch 400 300\n", "drag 1 2 3\n", "tap nobody\n", "dance\n", "wait soon\n"}) {
        EXPECT_EQ(Play(commands, [](std::span<const Finger>) {}), Script::State::Failed) << commands;
    }
}

}  // namespace
