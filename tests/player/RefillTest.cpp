/*
 * Checks how a count such as lives grows with time, by handing Refill made-up moments instead of
 * waiting or moving a clock. PassTime credits whole periods up to the maximum and moves the start
 * along, and SecondsToNext then measures from that start.
 */
#include "player/inventory/Refill.h"

#include <gtest/gtest.h>

using namespace std::chrono_literals;

namespace {

// At most five, with one more for each 1800 seconds.
constexpr RefillRule lives = {5, 1800};
constexpr UtcSeconds noon = std::chrono::sys_days(std::chrono::year(2024) / 5 / 1) + 12h;

}  // namespace

TEST(Refill, CreditsWholePeriodsAndKeepsTheRest) {
    struct Case {
        const char* name;
        Refill before;
        std::chrono::seconds away;
        int count;
        int secondsToNext;
    };
    // 65 minutes are 3900 seconds: two periods of 1800 give 2 + 2 = 4, and the remaining 300 leave
    // 1500 until the next.
    const Case cases[] = {
        {"95 minutes fill three lives", {2, noon}, 95min, 5, 0},
        {"65 minutes bring two and keep five", {2, noon}, 65min, 4, 25 * 60},
        {"one second short", {4, noon}, 1799s, 4, 1},
        {"to the second", {4, noon}, 1800s, 5, 0},
        {"a gift above the maximum stays", {9, noon}, 24h, 9, 0},
        {"ten years", {0, noon}, 24h * 3650, 5, 0},
        {"not running", {3, {}}, 24h, 3, 1800},
        {"clock set back", {2, noon}, -3h, 2, 1800},
    };
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.name);
        Refill refill = expected.before;
        refill.PassTime(lives, noon + expected.away);
        EXPECT_EQ(refill.count, expected.count);
        EXPECT_EQ(refill.SecondsToNext(lives, noon + expected.away), expected.secondsToNext);
    }
}

TEST(Refill, GoesOnAfterTheClockWasSetBack) {
    Refill refill{2, noon};
    refill.PassTime(lives, noon - 3h);
    // The first call has to take 9:00 as the new start, or nothing would come before the clock had
    // passed noon again.
    refill.PassTime(lives, noon - 3h + 30min);
    EXPECT_EQ(refill.count, 3);
}

TEST(Refill, WithoutAPeriodTimeDoesNothing) {
    const RefillRule sunChest = {20, 0};
    Refill refill{3, noon};
    refill.PassTime(sunChest, noon + 24h);
    EXPECT_EQ(refill.count, 3);
    EXPECT_EQ(refill.SecondsToNext(sunChest, noon + 24h), 0);
}
