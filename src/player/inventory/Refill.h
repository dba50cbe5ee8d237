// How time refills an item up to a maximum. Times are UTC.
#pragma once

#include <chrono>
#include <optional>

using UtcSeconds = std::chrono::sys_seconds;

struct RefillRule {
    int maximum = 0;
    int period = 0;  // seconds for each; 0: time refills nothing
};

struct Refill {
    int count = 0;
    std::optional<UtcSeconds> periodStart;  // none while no refill is running

    bool IsFull(const RefillRule& rule) const { return count >= rule.maximum; }

    // Credits what has come back by now; the part of a period that has passed is kept, and a full item ends the refill.
    // A start in the future is
    // moved to now: a clock that was set back neither freezes the refill nor earns anything.
    void PassTime(const RefillRule& rule, UtcSeconds now);

    // Until the next one; 0 when full or when time refills nothing.
    int SecondsToNext(const RefillRule& rule, UtcSeconds now) const;

    friend bool operator==(const Refill&, const Refill&) = default;
};
