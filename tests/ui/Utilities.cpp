#include <gtest/gtest.h>

#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"
#include "ui/text/TextEffects.h"
#include "ui/utils/Timers.h"
#include "ui/utils/UIUtils.h"

namespace {

TEST(Timers, CountSecondsFirstForTextsThatAreTurnedRound) {
    const std::pair<int, const char*> cases[] = {
        {-5, "00:00:00"}, {59, "59:00:00"}, {3725, "05:02:01"}, {86400, "00:00:24"}};
    for (const auto& [seconds, text] : cases) EXPECT_EQ(UIUtils::FormatTimerSMH(seconds), text);
    EXPECT_EQ(UIUtils::FormatTimerHMS(3725), "01:02:05");

    Clock::DriveByHand();
    ClockTimer timer(60'000, ClockTimer::LocalTicks());
    Clock::Advance(30);
    EXPECT_FALSE(timer.isTimeUp());
    EXPECT_EQ(timer.CountdownTimeInString(), "30:00:00");
    Clock::Advance(31);
    EXPECT_TRUE(timer.isTimeUp());
    EXPECT_EQ(timer.CountdownTimeInString(), "00:00:00");
}

TEST(TextEffects, RevealTakesTagsWholeAndKeepsTheLayout) {
    Clock::DriveByHand();
    Label& label = Object::Create("bubble").Add<Label>();
    std::vector<std::string> steps;
    bool isDone = false;
    label.Start(TextEffects::RevealTextCoroutine(&label, "<b>ab</b>", [&isDone] { isDone = true; }));
    while (!isDone) {
        steps.push_back(label.text);
        RunFrame();
    }
    EXPECT_EQ(steps, (std::vector<std::string>{"<b><alpha=#00>ab</b>", "<b>a<alpha=#00>b</b>", "<b>ab<alpha=#00></b>",
                                               "<b>ab</b><alpha=#00>"}));
    World::Clear();
}

TEST(UIUtils, WidgetsFadeOnlyWhileTheyAreOnTheScene) {
    Clock::DriveByHand();
    Label& label = Object::Create("label").Add<Label>();
    EXPECT_NE(UIUtils::FadeTo(label, 0.25f, 0.1f), 0);
    for (int i = 0; i < 6; ++i) RunFrame();
    EXPECT_FLOAT_EQ(label.color.a, 0.25f);
    label.Host().SetActive(false);
    EXPECT_EQ(UIUtils::FadeTo(label, 1, 0.1f), 0);
    World::Clear();
}

}  // namespace
