/*
 * Starts the game again and again at chosen times and checks which sessions and days PlaySessions
 * counts. The record lives in the preferences, so it survives StartGame, which clears the World,
 * and ends with QXPrefs::DeleteAll. A new session comes from a new start or from a long enough
 * pause.
 */
#include "player/stats/PlaySessions.h"

#include "core/net/ServerTime.h"
#include "tests/player/PlayerTest.h"

namespace {

using std::chrono::hours;
using std::chrono::minutes;
using std::chrono::seconds;

class PlaySessionsTest : public PlayerTest {
  protected:
    void Begin() {
        StartGame();
        Object::Create("sessions").Add<PlaySessions>();
    }
    static int Sessions() { return PlaySessions::Read().sessions; }
};

TEST_F(PlaySessionsTest, DaysInARowAreCountedAndAGapEndsThem) {
    struct Case {
        const char* now;
        int consecutive, most, installDays;
    };
    // Days in a row follow the calendar, install days whole periods of 24 hours: 00:10 on the 28th
    // is only 70 minutes after the first start, yet a new day in a row, while install days stay 0.
    // The last row sets the clock back, which leaves the days in a row at 1.
    for (const auto& [now, consecutive, most, installDays] : {Case{"2030-02-27T23:00:00", 0, 0, 0},
                                                              {"2030-02-28T00:10:00", 1, 1, 0},
                                                              {"2030-02-28T22:00:00", 1, 1, 0},
                                                              {"2030-03-01T09:00:00", 2, 2, 1},
                                                              {"2030-03-03T09:00:00", 0, 2, 3},
                                                              {"2030-03-04T09:00:00", 1, 2, 4},
                                                              {"2030-03-02T09:00:00", 1, 2, 2}}) {
        Clock::SetUtc(*ServerTime::ParseTime(now));
        Begin();
        const PlaySessions::Record record = PlaySessions::Read();
        EXPECT_EQ(record.consecutiveDays, consecutive) << now;
        EXPECT_EQ(record.mostConsecutiveDays, most) << now;
        EXPECT_EQ(record.installDays, installDays) << now;
        EXPECT_EQ(record.installDate, "2030-02-27T23:00:00");
    }
    EXPECT_EQ(Sessions(), 7);
}

TEST_F(PlaySessionsTest, TheFirstSessionEndsOnceAfterTenMinutesAwayOrWithTheGame) {
    Begin();
    World::Tell(&Component::OnApplicationPause, false);  // some phones say so at the start
    // Absences are not added up: 9:59 minutes and then none still leave one session, and exactly
    // ten minutes begin the second.
    for (const auto& [away, sessions] :
         {std::pair(minutes(10) - seconds(1), 1), {seconds(0), 1}, {minutes(10), 2}, {hours(2), 3}}) {
        World::Tell(&Component::OnApplicationPause, true);
        MoveWallClock(away);
        World::Tell(&Component::OnApplicationPause, false);
        // A second report of the same return must not count again.
        World::Tell(&Component::OnApplicationPause, false);
        EXPECT_EQ(Sessions(), sessions);
        EXPECT_EQ(PlaySessions::IsFirstSession(), sessions == 1);
    }
    QXPrefs::DeleteAll();
    for (const bool isFirst : {true, false, false}) {
        Begin();
        EXPECT_EQ(PlaySessions::IsFirstSession(), isFirst);
    }
}

}  // namespace
