#include "engine/object/Template.h"
#include "player/inventory/LivesCounterUI.h"
#include "ports/FreeHeartsPort.h"
#include "ports/Port.h"
#include "tests/player/PlayerTest.h"
#include "ui/text/Localization.h"

namespace {

struct FreeHearts : FreeHeartsPort {
    FreeHearts() { Port<FreeHeartsPort>::Register(this); }
    ~FreeHearts() override { Port<FreeHeartsPort>::Register(nullptr); }
    bool IsRunning() const override { return secondsLeft > 0; }
    int SecondsLeft() const override { return secondsLeft; }
    int secondsLeft = 0;
};

}  // namespace

using LivesWidgetsTest = PlayerTest;

TEST_F(LivesWidgetsTest, TheCounterFollowsTheLivesWithinASecond) {
    Localization::SetLanguage("English");
    FreeHearts hearts;
    Object& object = *Template::Make("parts/LivesCounter");
    object.SetActive(true);
    const auto* counter = object.Get<LivesCounterUI>();
    const auto expectShown = [&](const char* number, const char* status) {
        Frames(11);
        EXPECT_EQ(counter->livesCountLabelText->text, number);
        EXPECT_EQ(counter->livesCountLabel->text, status);
        EXPECT_EQ(counter->UnlimitedLives->IsActive(), hearts.IsRunning());
        EXPECT_EQ(counter->livesCountLabelText->Host().IsActive(), !hearts.IsRunning());
    };
    expectShown("5", "Full");
    lives->ConsumeLife();
    expectShown("4", "00:29:59");
    hearts.secondsLeft = 3725;
    expectShown("4", "01:02:05");
    hearts.secondsLeft = 0;
    lives->RechargeLife();
    expectShown("5", "Full");
}

