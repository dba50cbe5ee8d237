#include "play/hud/InfoBar.h"

#include <gtest/gtest.h>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Log.h"
#include "engine/object/Template.h"
#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"

namespace {

TEST(InfoBarTest, StaysUntilTheLastOneThatAskedForItHides) {
    const Log::Capture quiet;
    Clock::DriveByHand();
    Object* bar = Template::Make("parts/InfoBar");
    ASSERT_TRUE(bar);
    bar->SetActive(true);
    const auto pass = [](int frames) {
        for (int i = 0; i < frames; ++i) {
            Clock::Advance(0.1);
            RunFrame();
        }
    };
    pass(2);
    EXPECT_FALSE(bar->IsActive());

    for (int i = 0; i < 2; ++i) NotificationCenter::Post(NotificationType::ShowInfoBar);
    NotificationCenter::Post(NotificationType::HideInfoBar);
    pass(20);
    EXPECT_TRUE(bar->IsActive());
    NotificationCenter::Post(NotificationType::HideInfoBar);
    pass(20);
    EXPECT_FALSE(bar->IsActive());
    World::Clear();
    ClearFrameSteps();
}

}  // namespace
