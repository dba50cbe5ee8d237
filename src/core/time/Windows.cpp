/*
 * Converts between UTC and the device's wall clock and works out from a given now whether
 * something is on. The window functions keep nothing and read no clock, so now and the dates
 * passed to them must be on the same one. Only the functions that speak of now or the wall
 * themselves ask Clock.
 */
#include "core/time/Windows.h"

#include <algorithm>

#include "engine/time/Clock.h"

using std::chrono::floor;
using std::chrono::seconds;

// What never ends has a date that UtcTime doesn't reach.
static seconds LocalOffset(Moment at) {
    // Rounded inwards, so that both bounds in whole seconds still lie within UtcTime.
    constexpr Moment first = std::chrono::ceil<seconds>(Clock::UtcTime::min());
    constexpr Moment last = floor<seconds>(Clock::UtcTime::max());
    return Clock::LocalOffset(std::clamp(at, first, last));
}

Moment NowUtc() { return floor<seconds>(Clock::Utc()); }
Moment NowOnTheWall() { return ToWall(NowUtc()); }

Moment ToWall(Moment utc) { return utc + LocalOffset(utc); }

// The offset of a moment close by may be that of the other half of the year.
Moment FromWall(Moment onTheWall) {
    // Where -5 hours becomes -4 at 07:00 UTC, 03:30 on the wall is first read with -5 as 08:30
    // UTC. There -4 holds, and the result is 07:30 UTC.
    const Moment closeBy = onTheWall - LocalOffset(onTheWall);
    return onTheWall - LocalOffset(closeBy);
}

long long SecondsUntilWall(Moment onTheWall) { return (FromWall(onTheWall) - NowUtc()).count(); }

long long TimeWindow::SecondsLeftOnTheWall() const { return isOn ? std::max(0LL, SecondsUntilWall(end)) : 0; }

TimeWindow FixedWindow(Moment now, Moment start, Moment end) { return {0, start, end, start < now && now < end}; }

// Dividing rounds towards 0: players' keys count like that.
TimeWindow RepeatingPeriod(Moment now, Moment first, seconds length) {
    if (length.count() <= 0) return {};
    // With a length of seven days, three days before `first` still gives 0 and ten days before
    // gives -1.
    const long long number = (now - first) / length;
    return {number, first + number * length, first + (number + 1) * length, first <= now};
}

TimeWindow DutyCycle(Moment now, Moment first, seconds on, seconds off) {
    TimeWindow window = RepeatingPeriod(now, first, on + off);
    // `number` still counts whole periods of on and off together; only the end is drawn in.
    window.end = window.start + on;
    window.isOn = first < now && now <= window.end;
    return window;
}

TimeWindow PersonalWindow(Moment now, std::optional<Moment> begun, seconds length) {
    if (!begun) return {};
    return {0, *begun, *begun + length, *begun <= now && now < *begun + length};
}

long long DaysBetween(Moment from, Moment to) {
    using std::chrono::days;
    // Negative where `to` lies on an earlier date.
    return (floor<days>(to) - floor<days>(from)).count();
}
