/*
 * Tests the functions that turn a moment and some settings into a TimeWindow, and the calendar and
 * wall-clock sums around it. The windows get the current moment as an argument, while the tests of
 * days and countdowns steer the clock. At reads moments from text, so that expected values can be
 * checked by hand. The last test covers preference keys that carry a period in their name.
 */
#include "core/time/Windows.h"

#include "core/net/ServerTime.h"
#include "core/prefs/PeriodKey.h"
#include "core/prefs/QXPrefs.h"
#include "tests/core/DrivenWorld.h"
#include "tests/core/InBerlin.h"

namespace {

using std::chrono::hours;

Moment At(const char* text) { return *ServerTime::ParseTime(text); }

struct Case {
    const char* now;
    TimeWindow window;
    long long number;
    const char* end;
    bool isOn;
};

}  // namespace

TEST(WindowsTest, OpenAndCloseToTheSecond) {
    // 84 hours are three and a half days: period 0 runs from 30 July to noon on 2 August, and that
    // very second already belongs to period 1.
    const auto rush = [](const char* now) { return RepeatingPeriod(At(now), At("2018-07-30T00:00:00"), hours(84)); };
    const auto streak = [](const char* now) {
        // Five days on and two off make a week. 834 weeks after the start is 15 December 2026, so
        // that turn ends on the 20th; its last second is still on, with 0 seconds left.
        return DutyCycle(At(now), At("2010-12-21T23:29:57"), hours(5 * 24), hours(2 * 24));
    };
    const auto hunt = [](const char* now) {
        return FixedWindow(At(now), At("2017-07-06T00:00:00"), At("2017-07-11T00:00:00"));
    };
    const auto sale = [](const char* now) { return PersonalWindow(At(now), At("2024-02-28T12:00:00"), hours(24)); };
    const Case cases[] = {
        {"2018-08-02T11:59:59", rush("2018-08-02T11:59:59"), 0, "2018-08-02T12:00:00", true},
        {"2018-08-02T12:00:00", rush("2018-08-02T12:00:00"), 1, "2018-08-06T00:00:00", true},
        {"2018-07-29T10:00:00", rush("2018-07-29T10:00:00"), 0, "2018-08-02T12:00:00", false},
        {"2026-12-20T23:29:57", streak("2026-12-20T23:29:57"), 834, "2026-12-20T23:29:57", true},
        {"2026-12-20T23:29:58", streak("2026-12-20T23:29:58"), 834, "2026-12-20T23:29:57", false},
        {"2010-12-20T00:00:00", streak("2010-12-20T00:00:00"), 0, "2010-12-26T23:29:57", false},
        {"2017-07-06T00:00:00", hunt("2017-07-06T00:00:00"), 0, "2017-07-11T00:00:00", false},
        {"2017-07-10T23:59:59", hunt("2017-07-10T23:59:59"), 0, "2017-07-11T00:00:00", true},
        {"2024-02-29T11:59:59", sale("2024-02-29T11:59:59"), 0, "2024-02-29T12:00:00", true},
        {"2024-02-29T12:00:00", sale("2024-02-29T12:00:00"), 0, "2024-02-29T12:00:00", false},
        {"2024-02-28T11:59:59", sale("2024-02-28T11:59:59"), 0, "2024-02-29T12:00:00", false},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.now);
        EXPECT_EQ(each.window.number, each.number);
        EXPECT_EQ(ServerTime::DateToString(each.window.end), each.end);
        EXPECT_EQ(each.window.isOn, each.isOn);
        EXPECT_EQ(each.window.SecondsLeft(At(each.now)), each.isOn ? (At(each.end) - At(each.now)).count() : 0);
    }
    EXPECT_FALSE(RepeatingPeriod(At("2024-01-01T00:00:00"), {}, {}).isOn) << "settings may say anything";
    EXPECT_FALSE(DutyCycle(At("2024-01-01T00:00:00"), {}, {}, {}).isOn);
    EXPECT_FALSE(PersonalWindow(At("2024-01-01T00:00:00"), {}, hours(24)).isOn);
}

TEST(WindowsTest, DaysAreThoseOfTheCalendar) {
    // 2024 has a 29 February, so two midnights lie between, though it is only a day and a second.
    EXPECT_EQ(DaysBetween(At("2024-02-28T23:59:59"), At("2024-03-01T00:00:00")), 2);
    EXPECT_EQ(DaysBetween(At("2025-01-01T00:00:00"), At("2024-12-31T23:00:00")), -1);
    // Three hours ahead of UTC it is already 02:30 on 1 January.
    Clock::DriveByHand(At("2024-12-31T23:30:00"), hours(3));
    EXPECT_EQ(DaysBetween(NowUtc(), NowOnTheWall()), 1);
}

TEST(WindowsTest, CountdownsToAnHourOnTheWallKnowWhenClocksChange) {
    const InBerlin berlin(At("2027-03-27T23:30:00"));
    EXPECT_EQ(NowOnTheWall(), At("2027-03-28T00:30:00"));
    EXPECT_EQ(SecondsUntilWall(At("2027-03-28T01:30:00")), 3600);
    // At 02:00 clocks jump to 03:00, so the three hours that the wall shows take two.
    EXPECT_EQ(SecondsUntilWall(At("2027-03-28T03:30:00")), 2 * 3600) << "there is no hour from two to three";
    const TimeWindow day{.start = At("2027-03-28T00:00:00"), .end = At("2027-03-29T00:00:00"), .isOn = true};
    EXPECT_EQ(day.SecondsLeftOnTheWall(), 22 * 3600 + 1800);
    // In October the hour from two to three comes twice: three hours on the wall last four.
    EXPECT_EQ(SecondsUntilWall(At("2027-10-31T04:00:00")) - SecondsUntilWall(At("2027-10-31T01:00:00")), 4 * 3600);
    // Both sides of each change, and the far ends of the calendar. 01:00 UTC on 31 October is the
    // second 02:00 in Berlin, so a doubled hour is read as its later pass.
    for (const char* utc : {"2027-03-28T00:59:59", "2027-03-28T01:00:00", "2027-10-30T23:59:59", "2027-10-31T01:00:00",
                            "9999-12-31T12:00:00", "0001-01-02T00:00:00"})
        EXPECT_EQ(FromWall(ToWall(At(utc))), At(utc)) << utc;
}

TEST(PeriodKeyTest, EachPeriodBeginsAnew) {
    // The period replaces {P} wherever it stands; the second field is what Read gives for a key
    // not written yet.
    constexpr PeriodKey tiles{"CrewEventTiles_{P}"}, progress{"{P}progress", 3};
    tiles.Write("509", 7);
    EXPECT_EQ(QXPrefs::GetInt("CrewEventTiles_509"), 7);
    EXPECT_EQ(tiles.Read("509"), 7);
    EXPECT_EQ(tiles.Read("510"), 0);
    EXPECT_EQ(progress.Read("2027 - TH"), 3);
    progress.Write("2027 - TH", 4);
    EXPECT_EQ(QXPrefs::GetInt("2027 - THprogress"), 4);
    QXPrefs::DeleteAll();
}
