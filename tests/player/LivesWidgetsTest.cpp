/*
 * Builds the lives counter from its template and compares its texts and visible parts with the
 * lives and the free hearts while time passes.
 */
#include "engine/object/Template.h"
#include "player/inventory/FreeHeartsData.h"
#include "player/inventory/LivesCounterUI.h"
#include "tests/player/PlayerTest.h"
#include "ui/text/Localization.h"

using LivesWidgetsTest = PlayerTest;

TEST_F(LivesWidgetsTest, TheCounterFollowsTheLivesWithinASecond) {
    Localization::SetLanguage("English");
    Object& object = *Template::Make("parts/LivesCounter");
    object.SetActive(true);
    const auto* counter = object.Get<LivesCounterUI>();
    const auto expectShown = [&](const char* number, const char* status) {
        // The counter is given 11 frames to catch up. By then a second has passed, so a period of
        // 30 minutes shows 00:29:59.
        Frames(11);
        EXPECT_EQ(counter->livesCountLabelText->text, number);
        EXPECT_EQ(counter->livesCountLabel->text, status);
        EXPECT_EQ(counter->UnlimitedLives->IsActive(), FreeHeartsData::IsRunning());
        EXPECT_EQ(counter->livesCountLabelText->Host().IsActive(), !FreeHeartsData::IsRunning());
    };
    expectShown("5", "Full");
    lives->ConsumeLife();
    expectShown("4", "00:29:59");
    FreeHeartsData::Activate(1);
    expectShown("4", "00:59:59");
    // One hour ends the free hearts and is also longer than the 30 minutes a life needs, so the
    // counter goes straight back to 5.
    Clock::Advance(3600);
    expectShown("5", "Full");
}
