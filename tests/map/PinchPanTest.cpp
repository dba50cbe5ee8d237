/*
 * Drives the map camera without a device: tests place it with MoveInstantly() or feed it presses,
 * drags and pointer events, then judge it by Zoom() and by Seen(), the part of the map in view. In
 * the gesture tests OnUpdate() has to follow the input before the view is read. World and input
 * are shared, so the fixture empties both after each test.
 */
#include "map/PinchPan.h"

#include <gtest/gtest.h>

#include "engine/draw/UiFrame.h"
#include "engine/input/Input.h"
#include "engine/object/World.h"
#include "engine/time/Clock.h"
#include "map/MapLayout.h"

namespace {

class PinchPanTest : public testing::Test {
  protected:
    void SetUp() override {
        Clock::DriveByHand();
        Object& root = Object::Create("map");
        root.Add<UiFrame>();
        camera = &root.Add<PinchPan>();
        camera->world = &Object::Create("world", &root);
        camera->height = 20000;
        camera->absMinScaleFor4IsTo3 = 0.4f;
    }
    void TearDown() override {
        World::Clear();
        // The two-finger test posts no lifting of its pointers, so this keeps them out of the next
        // test.
        Input::Reset();
    }
    PinchPan* camera = nullptr;
};

TEST_F(PinchPanTest, TheMapFillsTheScreenAtItsEnds) {
    for (const float height : {-500.0f, 0.0f, 10000.0f, 20000.0f, 30000.0f}) {
        camera->MoveInstantly(0.8f, {3000, height});
        EXPECT_GE(camera->Seen().min.y, -1);
        EXPECT_LE(camera->Seen().max.y, 20001);
        // The right edge keeps to 1000 or, when the view is wider than 2000, to half its width, as
        // in a view centred on x 0. The extra 1 is tolerance.
        EXPECT_LE(camera->Seen().max.x, std::max(1001.0f, camera->Seen().Size().x / 2 + 1));
    }
}

TEST_F(PinchPanTest, ZoomStaysWithinItsLimitsAndShowsTheWholeWidth) {
    camera->MoveInstantly(2, {0, 5000});
    EXPECT_FLOAT_EQ(camera->Zoom(), 1);
    camera->MoveInstantly(0.01f, {0, 5000});
    EXPECT_GE(camera->Seen().Size().x, MapLayout::MAP_WIDTH);
}

TEST_F(PinchPanTest, EveryScreenCanShowTheWholeWidth) {
    for (const Vec2 screen : {Vec2{1536, 2048}, Vec2{1080, 1920}, Vec2{1080, 2400}}) {
        Window::SetSize(screen);
        camera->Host().Get<UiFrame>()->Fit();
        camera->MoveInstantly(0.01f, {0, 5000});
        EXPECT_GE(camera->Seen().Size().x, MapLayout::MAP_WIDTH) << screen.x << " x " << screen.y;
        EXPECT_TRUE(camera->IsZoomedOut());
    }
}

TEST_F(PinchPanTest, TheMapFollowsAFingerThatAlsoStraysAside) {
    camera->MoveInstantly(0.01f, {0, 5000});
    // Centre times zoom turns a place on the map into frame units, which can be compared with a
    // drag. Dragging by -100 pixels in y raises it by 100 * unit, and the 40 pixels aside take
    // nothing from that.
    const Vec2 before = camera->Seen().Center() * camera->Zoom();
    const float unit = camera->Host().Get<UiFrame>()->Size().y / Window::Size().y;
    camera->OnPress(true);
    camera->OnDrag({40, -100});
    camera->OnUpdate();
    EXPECT_NEAR(camera->Seen().Center().y * camera->Zoom() - before.y, 100 * unit, 0.5f);
}

TEST_F(PinchPanTest, TwoFingersZoomAroundWhatLiesBetweenThem) {
    using Kind = WindowEvent::Kind;
    // Puts two fingers the given distance apart around a point at 30% and 60% of the window, runs
    // an update and returns the map point at the same share of the view. That point must not
    // wander while the zoom changes.
    const auto step = [this](Kind kind, float distance) {
        const Vec2 middle = Window::Size() * Vec2{0.3f, 0.6f};
        for (int pointer = 0; pointer < 2; ++pointer) {
            Input::Post({kind, pointer, middle + Vec2{pointer == 0 ? -distance / 2 : distance / 2, 0}, {}});
        }
        Input::Step();
        if (kind == Kind::PointerDown) camera->OnPress(true), camera->OnPress(true);
        camera->OnUpdate();
        return camera->Seen().min + camera->Seen().Size() * Vec2{0.3f, 0.6f};
    };
    camera->MoveInstantly(0.5f, {0, 8000});
    const Vec2 between = step(Kind::PointerDown, 200);
    // Zoom follows the ratio of the distances: 0.5 * 300 / 200 = 0.75. A distance of 0 gives no
    // usable ratio, so there the zoom has to stay.
    for (const float distance : {220.0f, 260.0f, 300.0f, 300.4f, 0.0f}) {
        const Vec2 now = step(Kind::PointerMove, distance);
        EXPECT_NEAR(now.x, between.x, 1) << distance;
        EXPECT_NEAR(now.y, between.y, 1) << distance;
    }
    EXPECT_NEAR(camera->Zoom(), 0.75f, 0.01f);  // and not more when the fingers meet
}

TEST_F(PinchPanTest, APulledMapComesBackFromBeyondItsEnd) {
    camera->MoveInstantly(0.8f, {0, 0});
    const float foot = camera->Seen().min.y;
    camera->OnPress(true);
    camera->OnDrag({0, 300});
    camera->OnPress(false);
    for (int frame = 0; frame < 120; ++frame) {
        // The way back takes time, so the clock, driven by hand, must advance before each update.
        Clock::BeginFrame();
        camera->OnUpdate();
    }
    EXPECT_NEAR(camera->Seen().min.y, foot, 1);
}

}  // namespace
