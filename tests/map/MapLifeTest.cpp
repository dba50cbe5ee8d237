/*
 * Tests the small things that move and fade on the map: clouds, glows, stepping places, foam and
 * whatever depends on zoom or on being near the screen. The clock is driven by hand, so time
 * passes through RunFrame alone, and Pass turns seconds into frames. Components that read their
 * settings on activation sit on objects created inactive, which are switched on after the settings
 * are made. World::Clear ends each test, so no object lives on into the next.
 */
#include <gtest/gtest.h>

#include "core/messages/NotificationCenter.h"
#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"
#include "map/island/PathPart.h"
#include "map/life/CloudMovement.h"
#include "map/life/FadeWidgetsAccordingToZoom.h"
#include "map/life/FadeWidgetsController.h"
#include "map/life/HideMapWhenNotVisibleContainer.h"
#include "map/sea/SingleSineModifierShared.h"

namespace {

class MapLifeTest : public testing::Test {
  protected:
    void SetUp() override { Clock::DriveByHand(); }
    void TearDown() override { World::Clear(); }
    static void Pass(double seconds) {
        for (double gone = 0; gone < seconds; gone += 1.0 / 30) RunFrame();
    }
};

TEST_F(MapLifeTest, ACloudCrossesTheMapAndThinsOutOverAPlayerWhoLooksClosely) {
    Object& cloud = Object::CreateInactive("cloud");
    const Panel& panel = cloud.Add<Panel>();
    CloudMovement& movement = cloud.Add<CloudMovement>();
    movement.comesInFromLeftOfMap = true;
    cloud.SetActive(true);
    // 900 frames are 30 s at 30 frames a second. In each one the cloud either moves right or
    // stands exactly at its left start, -2400.
    for (int i = 0; i < 900; ++i) {
        const float before = cloud.Position().x;
        RunFrame();
        EXPECT_GE(cloud.Position().x, -2400);
        EXPECT_LE(cloud.Position().x, 1200);
        EXPECT_TRUE(cloud.Position().x > before || cloud.Position().x == -2400) << "it goes right, or begins anew";
    }
    NotificationCenter::Post(NotificationType::MapZoomedIn);
    // The first look falls into the middle of the fade, to show that the change has begun; after
    // 0.7 s in all it must be complete.
    Pass(0.3);
    EXPECT_LT(panel.alpha, 0.9f);
    Pass(0.4);
    EXPECT_FLOAT_EQ(panel.alpha, CloudMovement::ZOOMED_IN_ALPHA);
    NotificationCenter::Post(NotificationType::MapZoomedOut);
    Pass(0.7);
    EXPECT_FLOAT_EQ(panel.alpha, 1);
}

TEST_F(MapLifeTest, WhatLivesFarFromTheScreenRests) {
    Object& cloud = Object::CreateInactive("cloud");
    cloud.Add<Panel>();
    cloud.Add<CloudMovement>();
    cloud.SetActive(true);
    const float height = cloud.Position().y;
    // Both strips end at the same height and differ in where they begin: 10 above the cloud puts
    // it to rest, 10 below wakes it.
    HideMapWhenNotVisibleContainer::ShowOnlyWithin({{0, height + 10}, {0, height + 500}});
    EXPECT_FALSE(cloud.IsActive());
    HideMapWhenNotVisibleContainer::ShowOnlyWithin({{0, height - 10}, {0, height + 500}});
    EXPECT_TRUE(cloud.IsActive());
}

TEST_F(MapLifeTest, AGlowReturnsToWhereItsPulseWas) {
    Object& glow = Object::Create("glow");
    Sprite& sprite = glow.Add<Sprite>();
    FadeWidgetsController& fade = glow.Add<FadeWidgetsController>();
    EXPECT_EQ(sprite.color.a, 0);
    // Fading out something still hidden must not remember its alpha of 0 as the value to return
    // to, or the next FadeIn would end at 0.
    fade.FadeOut();  // was never shown
    fade.FadeIn();
    Pass(0.3);
    EXPECT_FLOAT_EQ(sprite.color.a, 1);
    // Stands for a pulse that is halfway when the glow goes out; FadeIn has to come back to 0.6
    // and not to 1.
    sprite.color.a = 0.6f;
    fade.FadeOut();
    Pass(0.3);
    EXPECT_EQ(sprite.color.a, 0);
    fade.FadeIn();
    Pass(0.3);
    EXPECT_FLOAT_EQ(sprite.color.a, 0.6f);
}

TEST_F(MapLifeTest, NeighbouringSteppingPlacesDiffer) {
    for (const int kinds : {1, 3, 4, 6}) {
        std::vector<int> shown;
        for (int i = 0; i < 40; ++i) {
            PathPart& part = Object::Create("part").Add<PathPart>();
            for (int kind = 0; kind < kinds; ++kind) part.parts.emplace_back(&Object::Create("kind", &part.Host()));
            part.Initialize();
            const auto found = std::ranges::find_if(part.parts, [](const auto& each) { return each->IsActive(); });
            // One kind must be active, also because its index is taken from the iterator.
            ASSERT_NE(found, part.parts.end());
            shown.push_back(static_cast<int>(found - part.parts.begin()));
        }
        // With more than three kinds a place must differ from the three before it: after 0, 2, 1
        // out of four kinds only 3 is left. Fewer kinds can't do that, so for them it is enough
        // that one is shown.
        for (std::size_t i = 3; kinds > 3 && i < shown.size(); ++i) {
            EXPECT_EQ(
                std::count(shown.begin() + static_cast<long>(i) - 3, shown.begin() + static_cast<long>(i), shown[i]),
                0);
        }
    }
}

TEST_F(MapLifeTest, SmallThingsFadeInAsTheMapComesCloser) {
    Object& map = Object::Create("map");
    map.SetScale(0.45f);
    Object& thing = Object::CreateInactive("thing");
    thing.Add<FadeWidgetsAccordingToZoom>().monitorTransform = map;
    const Sprite& sprite = Object::Create("picture", &thing).Add<Sprite>();
    Object& avatar = Object::Create("avatar", &thing);
    // The tag keeps the avatar out of the fading: its face stays at 1 while the picture beside it
    // follows the zoom.
    avatar.SetTag("Avatar");
    const Sprite& face = avatar.Add<Sprite>();
    thing.SetActive(true);
    for (const auto& [zoom, alpha] : {std::pair{0.45f, 0.5f}, {0.2f, 0.0f}, {0.8f, 1.0f}}) {
        map.SetScale(zoom);
        RunFrame();
        EXPECT_NEAR(sprite.color.a, alpha, 0.001f) << zoom;
        EXPECT_EQ(face.color.a, 1) << zoom;
    }
}

TEST_F(MapLifeTest, FoamAppearsAtOnceAndFadesTowardsItsEnd) {
    const SingleSineModifierShared& foam = Object::CreateInactive("foam").Add<SingleSineModifierShared>();
    // Nothing up to column 9, full strength of 0.25 from column 10 to 17, then a straight fade
    // over 21 columns. Column 27 is 10 columns into it, which leaves about 0.13, and column 38 is
    // its end.
    const std::pair<int, float> cases[] = {{9, 0}, {10, 0.25f}, {17, 0.25f}, {27, 0.25f * (1 - 10.0f / 21)}, {38, 0}};
    for (const auto& [column, alpha] : cases) EXPECT_FLOAT_EQ(foam.AlphaOfColumn(column), alpha) << column;
}

}  // namespace
