/*
 * Turns elapsed time into a refilled count, one per whole period up to the rule's maximum, and
 * tells the seconds left until the next.
 */
#include "play/inventory/Refill.h"

#include <algorithm>

void Refill::PassTime(const RefillRule& rule, UtcSeconds now) {
    if (IsFull(rule) || rule.period <= 0 || !periodStart) return;
    if (*periodStart > now) periodStart = now;
    const auto passed = (now - *periodStart).count();
    const auto periods = passed / rule.period;
    if (periods == 0) return;
    count += static_cast<int>(std::min<long long>(periods, rule.maximum - count));
    // The unfinished part carries over: period 100 with 250 passed adds two and keeps 50.
    periodStart = now - std::chrono::seconds(passed % rule.period);
}

int Refill::SecondsToNext(const RefillRule& rule, UtcSeconds now) const {
    if (IsFull(rule) || rule.period <= 0) return 0;
    const auto passed = periodStart ? std::max<long long>(0, (now - *periodStart).count()) : 0;
    return rule.period - static_cast<int>(passed % rule.period);
}
