#include "core/time/Windows.h"

#include "engine/time/Clock.h"

using std::chrono::floor;
using std::chrono::seconds;

Moment NowUtc() { return floor<seconds>(Clock::Utc()); }
Moment NowOnTheWall() { return floor<seconds>(Clock::Utc() + Clock::LocalOffset()); }

TimeWindow FixedWindow(Moment now, Moment start, Moment end) { return {0, start, end, start < now && now < end}; }

// Dividing rounds towards 0: players' keys count like that.
TimeWindow RepeatingPeriod(Moment now, Moment first, seconds length) {
    if (length.count() <= 0) return {};
    const long long number = (now - first) / length;
    return {number, first + number * length, first + (number + 1) * length, first <= now};
}

TimeWindow DutyCycle(Moment now, Moment first, seconds on, seconds off) {
    TimeWindow window = RepeatingPeriod(now, first, on + off);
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
    return (floor<days>(to) - floor<days>(from)).count();
}
