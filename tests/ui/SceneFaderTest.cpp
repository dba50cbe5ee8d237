/*
 * Runs a SceneFader on a clock driven by hand and checks what covers the screen after given
 * stretches of time. Each test takes hold of the clock before it makes a fader, activates the host
 * object, which sets off the first fade, and then alternates between asking for fades and running
 * frames. The results are read from the host's sprite, the clouds and flags set by completions.
 */
#include "ui/screens/SceneFader.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"

namespace {

TEST(SceneFader, TheFirstSceneComesOutOfTheDarkAndLaterOnesOutOfClouds) {
    Clock::DriveByHand();
    SceneFader& fader = *Template::Make("parts/SceneFader")->Get<SceneFader>();
    const auto wait = [](double seconds) {
        // Time is counted in steps of 1/30, so 0.7 takes about 21 frames.
        for (double passed = 0; passed < seconds; passed += 1.0 / 30) RunFrame();
    };
    const auto seesClouds = [&fader] {
        return std::ranges::all_of(fader.clouds, [](const auto& cloud) { return cloud->IsRunning(); });
    };
    fader.Host().SetActive(true);
    wait(0.1);
    EXPECT_FALSE(seesClouds());
    wait(0.7);
    const Color sky = Color::FromHex(0xff8800);
    fader.SetSky(sky, {});
    fader.FadeToBlack();
    wait(0.7);
    EXPECT_TRUE(seesClouds());
    EXPECT_EQ(fader.Host().Get<Sprite>()->color, sky) << "nothing shows between them";
    World::Clear();
}

TEST(SceneFader, ANewFadeTakesOverFromOneThatBeganInACompletion) {
    Clock::DriveByHand();
    Object& object = Object::CreateInactive("cover");
    const Sprite& cover = object.Add<Sprite>();
    SceneFader& fader = object.Add<SceneFader>();
    object.SetActive(true);
    const auto wait = [](double seconds) {
        for (double passed = 0; passed < seconds; passed += 1.0 / 30) RunFrame();
    };
    wait(0.7);
    EXPECT_FALSE(object.IsActive()) << "the first scene has come out of the dark";

    fader.FadeToBlack();
    wait(0.7);
    EXPECT_EQ(cover.color.a, 1);
    fader.FadeToBlack([&fader] { fader.FadeToScene(); });  // all is black already
    // Too short for a whole fade, so the one begun inside the completion is still under way when
    // the next is asked for.
    wait(0.2);
    bool isBlack = false;
    fader.FadeToBlack([&isBlack] { isBlack = true; });
    wait(0.7);
    EXPECT_TRUE(isBlack);
    EXPECT_EQ(cover.color.a, 1);

    // Also from one that still waits to begin.
    fader.FadeToScene({}, SceneFader::FADE_TIME, 0.3f);
    wait(0.2);
    isBlack = false;
    fader.FadeToBlack([&isBlack] { isBlack = true; });
    // Runs well past the 0.3 seconds after which the waiting fade would have begun; had it
    // survived, the cover would no longer be fully black.
    wait(1);
    EXPECT_TRUE(isBlack);
    EXPECT_EQ(cover.color.a, 1);
    World::Clear();
}

}  // namespace
