/*
 * Covers numbers that are stored in QXPrefs in an encoded form, and daily counters kept there as
 * text. Some checks read the raw preference beside the decoded value, so a change of the stored
 * format fails here. The fixture deletes the preferences before and after each test, because the
 * keys are shared.
 */
#include <gtest/gtest.h>

#include "core/prefs/QXPrefs.h"
#include "core/prefs/SecureValue.h"
#include "core/time/PlayerPrefsUtils.h"
#include "engine/base/Log.h"
#include "engine/time/Clock.h"

namespace {

class SecureValues : public testing::Test {
  protected:
    void SetUp() override { QXPrefs::DeleteAll(); }
    void TearDown() override { QXPrefs::DeleteAll(); }
};

TEST_F(SecureValues, StoreAnEncodedFormAndReadBackWhatWasWritten) {
    // Stored is 100 + 7 * 5 = 135: the second argument is added, the third multiplies, and the
    // last is the value for a key that does not exist yet.
    const SecureIntValue coins("coins", 100, 7, 5);
    EXPECT_EQ(QXPrefs::GetInt("coins"), 135);
    EXPECT_EQ(SecureIntValue("coins", 100, 7, 9).Value(), 5) << "an existing key keeps its value";
    coins.SetValue(-3);
    EXPECT_EQ(coins.Value(), -3);
    QXPrefs::DeleteKey("coins");
    EXPECT_EQ(coins.Value(), 0);

    const SecureLongValue refill("refill", 11, 13);
    refill.SetValue(640'000'000'000'000'000);
    EXPECT_EQ(refill.Value(), 640'000'000'000'000'000);
    QXPrefs::SetString("refill", "soon");
    const Log::Capture log;
    EXPECT_EQ(refill.Value(), 0);
    EXPECT_TRUE(log.Has("which is no number"));
}

TEST_F(SecureValues, WhatDoesNotFitIsKeptAsTheNearestValueNotWrapped) {
    const Log::Capture log;
    const SecureIntValue coins("coins", 100, 7);
    // 7 * 2,000,000,000 + 100 is more than an int holds, so the largest value whose encoded form
    // fits is kept, 306,783,363.
    coins.SetValue(2'000'000'000);
    EXPECT_EQ(coins.Value(), (2'147'483'647 - 100) / 7);
    EXPECT_TRUE(log.Has("nearest value"));
}

TEST_F(SecureValues, DailyCountersBeginAnewEachDayAndEachYear) {
    using namespace std::chrono;
    const auto day = [](int year, int dayOfMonth) {
        return sys_days(std::chrono::year(year) / 3 / dayOfMonth) + hours(12);
    };
    Clock::DriveByHand(day(2026, 5));
    EXPECT_EQ(PlayerPrefsUtils::GetTimesDoneTodayForItem("Lives"), 0);
    PlayerPrefsUtils::IncrementTimesDoneTodayForItem("Lives");
    PlayerPrefsUtils::IncrementTimesDoneTodayForItem("Lives");
    // 5 March is day 64 of 2026 (31 + 28 + 5); the count follows the comma.
    EXPECT_EQ(QXPrefs::GetString("TimesDoneForLives"), "64,2");
    EXPECT_EQ(PlayerPrefsUtils::GetTimesDoneTodayForItem("Lives"), 2);
    Clock::SetUtc(day(2026, 4));
    EXPECT_EQ(PlayerPrefsUtils::GetTimesDoneTodayForItem("Lives"), 2) << "a clock that is set back brings no new day";
    Clock::SetUtc(day(2026, 5));
    // 365 days on it is 5 March 2027, day 64 again, so the day number alone could not tell the two
    // apart.
    Clock::Advance(365 * 24 * 3600);
    EXPECT_EQ(PlayerPrefsUtils::GetTimesDoneTodayForItem("Lives"), 0) << "the same day of another year";
    QXPrefs::SetString("TimesDoneForLives", "64,many");
    EXPECT_EQ(PlayerPrefsUtils::GetTimesDoneTodayForItem("Lives"), 0);
}

}  // namespace
