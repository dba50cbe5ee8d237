#include "map/view/PinchPan.h"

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
        Input::Reset();
    }
    PinchPan* camera = nullptr;
};

TEST_F(PinchPanTest, TheMapFillsTheScreenAtItsEnds) {
    for (const float height : {-500.0f, 0.0f, 10000.0f, 20000.0f, 30000.0f}) {
        camera->MoveInstantly(0.8f, {3000, height});
        EXPECT_GE(camera->Seen().min.y, -1);
        EXPECT_LE(camera->Seen().max.y, 20001);
        EXPECT_LE(camera->Seen().max.x, std::max(1001.0f, camera->Seen().Size().x / 2 + 1));
    }
}

TEST_F(PinchPanTest, ZoomStaysWithinItsLimitsAndShowsTheWholeWidth) {
    camera->MoveInstantly(2, {0, 5000});
    EXPECT_FLOAT_EQ(camera->Zoom(), 1);
    camera->MoveInstantly(0.01f, {0, 5000});
    EXPECT_GE(camera->Seen().Size().x, MapLayout::MAP_WIDTH);
}

TEST_F(PinchPanTest, APulledMapComesBackFromBeyondItsEnd) {
    camera->MoveInstantly(0.8f, {0, 0});
    const float foot = camera->Seen().min.y;
    camera->OnPress(true);
    camera->OnDrag({0, 300});
    camera->OnPress(false);
    for (int frame = 0; frame < 120; ++frame) {
        Clock::BeginFrame();
        camera->OnUpdate();
    }
    EXPECT_NEAR(camera->Seen().min.y, foot, 1);
}

}  // namespace
