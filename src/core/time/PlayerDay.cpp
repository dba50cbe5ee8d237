/*
 * Decides when a new calendar date counts as the player's next day. Today compares the wall's date
 * with the stored one and accepts another only when enough time has passed on PlayerClock since
 * the stored day began. It then stores the new date and beginning, so asking can change what is
 * stored. DaysSince and SecondsLeft both go through Today first.
 */
#include "core/time/PlayerDay.h"

#include <algorithm>

#include "core/prefs/QXPrefs.h"
#include "core/prefs/SecureValue.h"
#include "core/time/PlayerClock.h"

namespace {

constexpr const char* lastDayKey = "PlayerDay";  // since 1970

// Summer time begins, or the player flies east. Who has flown west over the date line has had this date's gifts: time
// zones lie up to 26 hours apart.
std::chrono::hours ShortestDay(std::chrono::sys_days lastDay, std::chrono::sys_days date) {
    // With the 10th stored, a wall that shows the 9th must wait 26 hours; for any other date 20
    // are enough.
    return std::chrono::hours(lastDay - date == std::chrono::days(1) ? 26 : 20);
}

SecureLongValue LastBeginning() { return {"PlayerDayBegan", 5407, 13}; }
Moment ToMoment(const SecureLongValue& value) { return Moment(std::chrono::seconds(value.Value())); }

}  // namespace

std::chrono::sys_days PlayerDay::Today() {
    using namespace std::chrono;
    const Moment onTheWall = NowOnTheWall();
    const sys_days date = floor<days>(onTheWall);
    const sys_days lastDay{days(QXPrefs::GetInt(lastDayKey))};
    if (date == lastDay) return lastDay;

    const Moment now = PlayerClock().Now();
    const SecureLongValue beginning = LastBeginning();
    const Moment began = ToMoment(beginning);
    const bool wasClockAhead = began > now;  // and the device has been restarted since
    // Waiting starts anew from now, so it lasts 26 hours at most. `began` keeps the old value, and
    // this call still returns lastDay.
    if (wasClockAhead) beginning.SetValue(now.time_since_epoch().count());
    const hours shortestDay = ShortestDay(lastDay, date);
    if (now - began < shortestDay) return lastDay;

    const Preferences::Transaction together;
    // Midnight as PlayerClock counts it: at 08:00 on the wall it is eight hours before now.
    const Moment midnight = now - (NowUtc() - FromWall(date));
    // A day begun at 10:00 and followed at 08:00 gives 06:00, not midnight: days can't be won by
    // starting each one earlier.
    beginning.SetValue(std::max(midnight, began + shortestDay).time_since_epoch().count());
    QXPrefs::SetInt(lastDayKey, static_cast<int>(date.time_since_epoch().count()));
    return date;
}

int PlayerDay::DaysSince(std::chrono::sys_days day) {
    const std::chrono::sys_days today = Today();
    return today == day ? 0 : std::max(1, static_cast<int>((today - day).count()));
}

long long PlayerDay::SecondsLeft() {
    using namespace std::chrono;
    const sys_days today = Today();
    const Moment onTheWall = NowOnTheWall();
    Moment next = today + days(1);
    const sys_days date = floor<days>(onTheWall);
    if (date != today) {
        // The wall time at which the date now shown will be accepted. It counts only if the wall
        // doesn't show today's date by then; otherwise the next midnight holds.
        const Moment soonest = onTheWall + (ToMoment(LastBeginning()) + ShortestDay(today, date) - PlayerClock().Now());
        if (floor<days>(soonest) != today) next = soonest;
    }
    return SecondsUntilWall(next);
}
