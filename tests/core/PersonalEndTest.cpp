/*
 * Checks how the end of a personal time span is stored in the preferences, read back and turned
 * into seconds left. Set takes the end, but what is stored is that end minus the length, as a date
 * or in ticks; without a length it is the end itself. At adds the length again, and Window and
 * SecondsLeft judge a given moment by it. The clock is driven by hand where its offset or its
 * present time matters.
 */
#include "core/time/PersonalEnd.h"

#include "core/net/ServerTime.h"
#include "core/prefs/QXPrefs.h"
#include "core/time/Ticks.h"
#include "tests/core/DrivenWorld.h"

namespace {

using std::chrono::hours;
using Form = PersonalEnd::Form;

// The text must be readable by ParseTime, as the result is dereferenced unchecked.
Moment At(const char* text) { return *ServerTime::ParseTime(text); }

class PersonalEndTest : public DrivenWorld {
  protected:
    // Cleared before and after, so neither earlier leftovers nor this test's keys influence
    // another test.
    void SetUp() override { QXPrefs::DeleteAll(); }
    void TearDown() override { QXPrefs::DeleteAll(); }
};

}  // namespace

// What players' devices hold must go on.
TEST_F(PersonalEndTest, ReadsAndWritesEachStoredForm) {
    const Moment noon = At("2026-12-24T12:00:00");
    const struct {
        const char* name;
        PersonalEnd end;
        const char* stored;
    } cases[] = {{"the end as a date", {"key"}, "2026-12-24T12:00:00"},
                 {"the beginning as a date", {"key", hours(24)}, "2026-12-23T12:00:00"},
                 {"the beginning in ticks", {"key", hours(2), Form::Ticks}, "639337032000000000"}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        QXPrefs::DeleteAll();
        EXPECT_FALSE(c.end.At());
        EXPECT_EQ(c.end.SecondsLeft(noon), 0) << "never begun";
        c.end.Set(noon);
        EXPECT_EQ(QXPrefs::GetString("key"), c.stored);
        EXPECT_EQ(c.end.At(), noon);
        EXPECT_EQ(c.end.SecondsLeft(noon - hours(1)), 3600);
        // Past the end the result is 0, not negative.
        EXPECT_EQ(c.end.SecondsLeft(noon + hours(1)), 0);
        if (c.end.length > hours(0)) {
            EXPECT_TRUE(c.end.Window(noon - hours(1)).isOn);
            // The end itself no longer belongs to the window. 25 hours earlier lies before the
            // beginning for both lengths.
            EXPECT_FALSE(c.end.Window(noon).isOn);
            EXPECT_FALSE(c.end.Window(noon - hours(25)).isOn) << "the clock was set back";
        }
        // Several of these pass for numbers, yet none may be taken for a date or for ticks.
        for (const char* nonsense : {"0", "soon", "-5", "1e30", "nan"}) {
            QXPrefs::SetString("key", nonsense);
            EXPECT_FALSE(c.end.At()) << nonsense;
        }
    }
    QXPrefs::SetString("key", "12/24/2026 12:00:00 PM");
    EXPECT_EQ(PersonalEnd{"key"}.At(), noon) << "by an earlier version";
}

TEST_F(PersonalEndTest, AFlightNeitherEndsNorStretchesWhatIsStoredOnTheWall) {
    const PersonalEnd sale{.key = "key", .length = hours(24), .isStoredOnTheWall = true};
    const Moment noon = At("2026-12-24T12:00:00");
    // The sale is stored as 13:00, the wall time at one hour ahead of UTC. Four hours later 20 of
    // 24 must be left in either place. Read with the new offset instead, 13:00 at +14 would be
    // 23:00 UTC the day before and leave only 7 hours, and at -8 the sale would not have begun.
    for (const int offset : {-8, 14}) {
        Clock::DriveByHand(noon, hours(1));
        sale.Set(noon + hours(24));
        EXPECT_EQ(QXPrefs::GetString("key"), "2026-12-24T13:00:00");
        Clock::DriveByHand(noon + hours(4), hours(offset));
        EXPECT_TRUE(sale.Window(NowUtc()).isOn);
        EXPECT_EQ(sale.SecondsLeft(NowUtc()), 20 * 3600);
    }
    // Leaves nothing but the date under the key; it is then read with the clock's present offset.
    QXPrefs::DeleteAll();
    Clock::DriveByHand(noon, hours(1));
    QXPrefs::SetString("key", "2026-12-24T13:00:00");
    EXPECT_EQ(sale.At(), noon + hours(24)) << "by an earlier version";
}

TEST_F(PersonalEndTest, ComesOnlyOnceWhereItIsMeantTo) {
    const Moment noon = At("2026-12-24T12:00:00");
    const PersonalEnd end{"key"};
    EXPECT_TRUE(end.SetOnce("seen", noon));
    // The mark under seen refuses the second call, which must leave the stored end as it was.
    EXPECT_FALSE(end.SetOnce("seen", noon + hours(24)));
    EXPECT_EQ(end.At(), noon);
}

TEST_F(PersonalEndTest, IsOverWhileTheClockStandsLongBeforeItsBeginning) {
    const Moment noon = At("2026-12-24T12:00:00");
    const PersonalEnd sale{"key"};
    Clock::DriveByHand(noon);
    sale.Set(noon + hours(24));
    EXPECT_EQ(sale.SecondsLeft(noon - hours(1)), 25 * 3600) << "the clock was put right";
    // A clock one hour back simply adds an hour, but one a year back must not give a year of sale.
    EXPECT_EQ(sale.SecondsLeft(noon - hours(24 * 365)), 0);
}

TEST(TicksTest, CountFromTheYearOne) {
    EXPECT_EQ(Ticks::From(At("0001-01-01T00:00:00")), 0);
    // The ticks from the year 1 to 1970, at ten million a second.
    EXPECT_EQ(Ticks::From(Moment()), 621'355'968'000'000'000);
    // 19,999,999 ticks past 1970 are 1.9999999 s and are cut to 1, not rounded to 2.
    EXPECT_EQ(Ticks::ToMoment(621'355'968'019'999'999), Moment(std::chrono::seconds(1)))
        << "parts of a second fall away";
}
