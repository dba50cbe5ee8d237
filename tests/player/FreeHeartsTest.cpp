/*
 * Follows the time left of free hearts while hours pass, the game restarts and the wall clock is
 * moved. Hours come from two sources: those a player has won through Activate, and an end date
 * promised to all in the remote settings. The tests read the result as seconds left and through
 * the player's lives.
 */
#include "core/net/ServerTime.h"
#include "core/settings/RemoteValues.h"
#include "core/time/Windows.h"
#include "engine/base/Json.h"
#include "player/inventory/FreeHeartsData.h"
#include "tests/player/PlayerTest.h"

#include <nlohmann/json.hpp>

using namespace std::chrono_literals;

namespace {

class FreeHearts : public PlayerTest {
  protected:
    ~FreeHearts() override { RemoteValues::ReturnToBuiltIn(); }
    // Takes the end as plain text, so that dates which do not exist can be tried too.
    static void PromiseToAll(std::string_view end) {
        RemoteValues::Replace("Free Hearts", {{"isEnabled", true}, {"ends", end}});
    }
};

}  // namespace

// Of the first two hours one is left when two more are won, which makes three. After three more
// hours away nothing remains.
TEST_F(FreeHearts, HoursAddUpAndOutliveARestart) {
    EXPECT_EQ(FreeHeartsData::SecondsLeft(), 0);
    FreeHeartsData::Activate(2);
    ComeBackAfter(1h);
    FreeHeartsData::Activate(2);
    EXPECT_NEAR(static_cast<double>(FreeHeartsData::SecondsLeft()), 3 * 3600, 2);
    EXPECT_TRUE(lives->HasInfiniteLives());
    ComeBackAfter(3h);
    EXPECT_FALSE(lives->HasInfiniteLives());
}

TEST_F(FreeHearts, LastAsLongAsTheyWereWonForWhateverTheWallClockShows) {
    constexpr std::chrono::hours tenYears(24 * 3650);
    FreeHeartsData::Activate(24);
    // The shifts cancel each other out, and between them four times 5 hours go by. That leaves 24
    // - 20 = 4 hours for the check after the restart.
    for (const std::chrono::hours wrong : {tenYears, -tenYears, -tenYears, tenYears}) {
        MoveWallClock(wrong);
        ComeBackAfter(5h);
        EXPECT_TRUE(lives->HasInfiniteLives());
    }
    // The device starts anew, and knows nothing but its wall clock.
    Clock::DriveByHand(Clock::Utc() + tenYears);
    StartGame();
    EXPECT_NEAR(static_cast<double>(FreeHeartsData::SecondsLeft()), 4 * 3600, 10);
    ComeBackAfter(5h);
    EXPECT_FALSE(lives->HasInfiniteLives());
}

// An end date found as text in the preferences counts as hours still running.
TEST_F(FreeHearts, OfAnEarlierVersionGoOn) {
    QXPrefs::SetString("FreeHeartsEndDateString", ServerTime::DateToString(NowUtc() + 2h));
    EXPECT_EQ(FreeHeartsData::SecondsLeft(), 2 * 3600);
    ComeBackAfter(2h);
    EXPECT_FALSE(FreeHeartsData::IsRunning());
}

TEST_F(FreeHearts, SettingsGiveThemToAllAndTakeNoneAway) {
    Clock::SetUtc(std::chrono::sys_days(2024y / 2 / 29) + 23h);
    PromiseToAll("2024-03-01T00:00:00");
    EXPECT_EQ(FreeHeartsData::SecondsLeft(), 3600);
    // The hour won is added behind the promised end: from 23:00 the promise lasts until midnight,
    // and the hour until 01:00.
    FreeHeartsData::Activate(1);
    EXPECT_EQ(FreeHeartsData::SecondsLeft(), 2 * 3600);
    // The promise now ends after one second, yet the end reached before stays as it was.
    PromiseToAll("2024-02-29T23:00:01");
    EXPECT_EQ(FreeHeartsData::Id(), "2024-03-01T01:00:00");
    // The hours already gained would hide the answer, so they are wiped before the bad dates are
    // tried.
    QXPrefs::DeleteAll();
    // Among these, 30 February does not exist even in a leap year, and the last date is one second
    // past.
    for (const char* end : {"soon", "", "2024-02-30T00:00:00", "2024-02-29T22:59:59"}) {
        PromiseToAll(end);
        EXPECT_FALSE(FreeHeartsData::IsRunning()) << end;
    }
}

TEST_F(FreeHearts, ForAllLastNoLongerForWhoeverPutsTheClockBack) {
    // Setting the clock back a year would stretch the promise to a year and two hours. Only 2 + 1
    // = 3 hours may be left once the clock is right again.
    constexpr std::chrono::hours year(24 * 365);
    PromiseToAll(ServerTime::DateToString(NowUtc() + 2h));
    MoveWallClock(-year);
    FreeHeartsData::Activate(1);
    MoveWallClock(year);
    EXPECT_NEAR(static_cast<double>(FreeHeartsData::SecondsLeft()), 3 * 3600, 2);
}
