#include "ui/screens/SceneFader.h"

#include <gtest/gtest.h>

#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"

namespace {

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
    wait(0.2);
    bool isBlack = false;
    fader.FadeToBlack([&isBlack] { isBlack = true; });
    wait(0.7);
    EXPECT_TRUE(isBlack);
    EXPECT_EQ(cover.color.a, 1);
    World::Clear();
}

}  // namespace
