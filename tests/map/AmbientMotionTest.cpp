/*
 * Runs small moving things of the map frame by frame and checks the limits of their motion. The
 * clock is driven by hand, so time passes only through RunFrame, and Reach both lets time pass and
 * measures how far an object strays. Some tests call Reach only to wait.
 */
#include <gtest/gtest.h>

#include "core/pool/Pool.h"
#include "engine/draw/Sprite.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"
#include "map/life/BatMotion.h"
#include "map/life/RumblyCloud.h"
#include "map/life/SpiderMotion.h"
#include "ui/effects/WobbleFX.h"

namespace {

class AmbientMotion : public testing::Test {
  protected:
    void SetUp() override { Clock::DriveByHand(); }
    // Objects live in the shared World and would otherwise move on in the next test.
    void TearDown() override { World::Clear(); }

    // What the object does within that time: the widest it goes to each side of its place.
    static Vec2 Reach(const Object& object, double seconds) {
        // Home is where the object is at this call, not where it was created, so a second call
        // measures from a new place.
        const Vec2 home = object.Position();
        Vec2 reach;
        for (double gone = 0; gone < seconds; gone += 1.0 / 30) {
            RunFrame();
            const Vec2 away = object.Position() - home;
            reach = {std::max(reach.x, std::abs(away.x)), std::max(reach.y, std::abs(away.y))};
        }
        return reach;
    }
};

TEST_F(AmbientMotion, AWobblingThingStaysAroundItsPlace) {
    Object& plant = Object::Create("plant");
    plant.SetPosition({300, 40});
    plant.Add<WobbleFX>();
    const Vec2 reach = Reach(plant, 6);
    EXPECT_GT(reach.Length(), 0.5f);
    EXPECT_LE(std::max(reach.x, reach.y), 5.01f);
    EXPECT_NEAR(plant.Scale().x, 1, 1.01f / 30);
}

TEST_F(AmbientMotion, ASpiderComesDownAndClimbsBackAlsoInAPause) {
    // A scale of 0 stops scaled time; the spider has to move all the same.
    Clock::HoldScale("pause", 0);
    Object& spider = Object::Create("spider");
    spider.SetPosition({0, 500});
    SpiderMotion& motion = spider.Add<SpiderMotion>();
    const Vec2 reach = Reach(spider, 4.2);
    // The spider hangs at 500, so a way of 500 - maxY brings it down to maxY; one unit is allowed
    // for the last frame.
    EXPECT_GE(reach.y, 500 - motion.maxY - 1);
    Reach(spider, 20);
    EXPECT_LE(std::abs(spider.Position().x), motion.maxX);
    // The hold is kept under its name in the shared clock, so it has to be released by the same
    // name.
    Clock::ReleaseScale("pause");
}

TEST_F(AmbientMotion, ABatCrossesAndComesAgainUnlessItWasSentAway) {
    Object& pooled = Object::CreateInactive("bat");
    pooled.Add<BatMotion>();
    // The inactive bat only serves as the pattern for the pool; the one that flies is spawned from
    // it.
    BatMotion& bat = Pool::Get(*pooled.Get<BatMotion>()).Spawn<BatMotion>();
    // 20 seconds at 30 frames each, with the bat still spawned at the end because nobody has sent
    // it away.
    for (int frame = 0; frame < 30 * 20; ++frame) {
        RunFrame();
        ASSERT_LE(std::abs(bat.Host().Position().x), BatMotion::OFFSCREEN_XPOS);
    }
    EXPECT_TRUE(bat.IsSpawned());
    bat.SetPositionAndDespawnWhenOffScreen({100, 0});
    Reach(bat.Host(), 3);
    EXPECT_FALSE(bat.IsSpawned());
}

TEST_F(AmbientMotion, ACloudFlashesAndFindsItsColourAgain) {
    Object& cloud = Object::CreateInactive("cloud");
    Sprite& sprite = cloud.Add<Sprite>();
    const Color own{0.4f, 0.5f, 0.6f, 1};
    sprite.color = own;
    RumblyCloud& rumbly = cloud.Add<RumblyCloud>();
    // Equal limits leave nothing to chance: the flash has to come within the 3 seconds watched
    // below. They are set while the cloud is still inactive, before it starts to run.
    rumbly.minIdleTime = rumbly.maxIdleTime = 2;
    cloud.SetActive(true);
    bool hasFlashed = false;
    for (int frame = 0; frame < 30 * 3; ++frame) {
        RunFrame();
        // The cloud's own red and blue differ, 0.4 and 0.6, so equal values brighter than 0.4 can
        // only come from a flash.
        hasFlashed |= sprite.color.r == sprite.color.b && sprite.color.r > own.r;
    }
    EXPECT_TRUE(hasFlashed);
    Reach(cloud, 0.8);
    EXPECT_NEAR(sprite.color.b, own.b, 0.01f);
}

}  // namespace
