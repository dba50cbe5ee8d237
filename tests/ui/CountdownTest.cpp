/*
 * Checks how a remaining time is put into words and how Countdown keeps a label in step with the
 * clock. The clock is driven by hand: Pass() advances it and runs one frame, so the expected texts
 * follow from exact seconds. The language is global and is set back after each test.
 */
#include "ui/widgets/Countdown.h"

#include <gtest/gtest.h>

#include "engine/object/World.h"
#include "engine/run/Frame.h"
#include "engine/time/Clock.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

namespace {

constexpr long long hour = 3600, day = 24 * hour;

class CountdownTest : public testing::Test {
  protected:
    void SetUp() override { Clock::DriveByHand(); }
    void TearDown() override {
        Localization::SetLanguage(Localization::firstLanguage);
        World::Clear();
    }
    static void Pass(double seconds) {
        Clock::Advance(seconds);
        RunFrame();
    }
};

TEST_F(CountdownTest, SpeaksOfHoursAndThenOfDays) {
    // Up to and including 24 hours a clock is shown, and a negative time counts as zero: 3725 is
    // 3600 + 2 * 60 + 5, or 01:02:05. Above one day and up to three it says two days; after that
    // full days count, so 8 * day - 1 gives 7.
    const struct {
        long long seconds;
        const char* arabic;
        const char* english;
    } cases[] = {{-5, "00:00:00", "00:00:00"},      {59, "00:00:59", "00:00:59"},      {3725, "01:02:05", "01:02:05"},
                 {day, "24:00:00", "24:00:00"},     {day + 1, "يومان", "2 days"},      {3 * day, "يومان", "2 days"},
                 {3 * day + 1, "3 أيام", "3 days"}, {8 * day - 1, "7 أيام", "7 days"}, {11 * day, "11 يومًا", "11 days"},
                 {100 * day, "100 يوم", "100 days"}};
    Localization::SetLanguage("Arabic");
    // FormatTimer() returns Arabic already prepared for drawing, so the expected text goes through
    // ArabicFix() too.
    for (const auto& c : cases) EXPECT_EQ(UIUtils::FormatTimer(c.seconds), StringExtension::ArabicFix(c.arabic));
    Localization::SetLanguage("English");
    for (const auto& c : cases) EXPECT_EQ(UIUtils::FormatTimer(c.seconds), c.english);
}

TEST_F(CountdownTest, SentencesKeepTheirGrammar) {
    // Arabic has one form of "two days" as the subject and another after a preposition, so the
    // sentence, not only the number, picks the word.
    const struct {
        const char* sentence;
        long long seconds;
        const char* arabic;
    } cases[] = {{"countdown.endsIn", hour, "بقي 01:00:00"},
                 {"countdown.endsIn", 2 * day, "بقي يومان"},
                 {"luckySpin.nextIn", hour, "لفة بفيديو بعد 01:00:00"},
                 {"luckySpin.nextIn", 2 * day, "لفة بفيديو بعد يومين"},
                 {"needsToBuyPowerUp.rechargesIn", 2 * day, "مجانًا بعد يومين"},
                 {"needsToBuyPowerUp.rechargesIn", 4 * day, "مجانًا بعد 4 أيام"}};
    Localization::SetLanguage("Arabic");
    for (const auto& c : cases) {
        EXPECT_EQ(UIUtils::FormatTimer(c.sentence, c.seconds), StringExtension::ArabicFix(c.arabic));
    }
}

TEST_F(CountdownTest, KeepsItselfUpToDateAndTellsOnceThatItIsOver) {
    Localization::SetLanguage("English");
    Object& object = Object::Create("time");
    Label& label = object.Add<Label>();
    Countdown& countdown = object.Add<Countdown>();
    int ends = 0;
    countdown.ShowUntil(NowUtc() + std::chrono::seconds(60), [&ends] { ++ends; });
    EXPECT_EQ(label.text, "00:01:00");
    Pass(10);
    EXPECT_EQ(label.text, "00:00:50");

    object.SetActive(false);
    Pass(20);
    // The label is read before a frame runs, so becoming active must itself refresh it: 50 - 20 =
    // 30.
    object.SetActive(true);
    EXPECT_EQ(label.text, "00:00:30") << "shown again, it doesn't begin with what it said before";

    object.SetActive(false);
    Pass(100);
    EXPECT_EQ(ends, 0) << "who doesn't see it isn't told";
    object.SetActive(true);
    // The first frame tells of the end, the second must not tell it again.
    Pass(1);
    Pass(1);
    EXPECT_EQ(label.text, "00:00:00");
    EXPECT_EQ(ends, 1);

    // A new target arms the callback again.
    countdown.ShowUntil(NowUtc() + std::chrono::seconds(5), [&ends] { ++ends; });
    Pass(6);
    EXPECT_EQ(ends, 2) << "the next one ends, too";
}

}  // namespace
