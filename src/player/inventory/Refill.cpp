/*
 * Works out from a start time how many have come back and how long the next one takes.
 */
#include "player/inventory/Refill.h"

#include <algorithm>

void Refill::PassTime(const RefillRule& rule, UtcSeconds now) {
    if (!periodStart || rule.period <= 0) return;
    if (*periodStart > now) periodStart = now;
    if (!IsFull(rule)) {
        const auto passed = (now - *periodStart).count();
        count += static_cast<int>(std::min<long long>(passed / rule.period, rule.maximum - count));
        // With a period of 600, 1500 seconds passed and room for both, 2 are credited and the
        // start moves to 300 seconds ago.
        periodStart = now - std::chrono::seconds(passed % rule.period);
    }
    if (IsFull(rule)) periodStart.reset();
}

int Refill::SecondsToNext(const RefillRule& rule, UtcSeconds now) const {
    if (IsFull(rule) || rule.period <= 0) return 0;
    const auto passed = periodStart ? std::max<long long>(0, (now - *periodStart).count()) : 0;
    return rule.period - static_cast<int>(passed % rule.period);
}
