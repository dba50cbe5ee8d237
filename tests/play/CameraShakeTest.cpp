/*
 * Posts shakes and reads the intensity at once, then runs frames to see the object leave its place
 * and return to it.
 */
#include "play/board/CameraShake.h"

#include <gtest/gtest.h>

#include "core/messages/NotificationCenter.h"
#include "tests/core/DrivenWorld.h"

using CameraShakeTest = DrivenWorld;

TEST_F(CameraShakeTest, ShakesAddUpToALimitAndEndWithAPause) {
    Object& object = Object::Create("object");
    CameraShake& shake = object.Add<CameraShake>();
    Frames(1);
    const auto post = [](float amount) { NotificationCenter::Post(NotificationType::CameraShake, amount); };
    post(5);
    post(5);
    EXPECT_FLOAT_EQ(shake.Intensity(), 10);
    // 10 + 150 would make 160, but the sum is cut off at 100.
    post(150);
    EXPECT_FLOAT_EQ(shake.Intensity(), 100);
    Frames(1);
    EXPECT_NE(object.Position(), Vec2{});
    NotificationCenter::Post(NotificationType::GamePause);
    EXPECT_FLOAT_EQ(shake.Intensity(), 0);
    EXPECT_EQ(object.Position(), Vec2{}) << "it would stay aside until the next shake";
    // A shake posted without an amount counts as 1, and within 12 frames it has died away.
    NotificationCenter::Post(NotificationType::CameraShake);
    EXPECT_FLOAT_EQ(shake.Intensity(), 1);
    Frames(12);
    EXPECT_EQ(object.Position(), Vec2{});
}
