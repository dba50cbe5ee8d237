// Counts of 100 nanoseconds since the year 1: so some times are stored on players' devices. They count on the clock,
// UTC or the wall's, on which the moment was read.
#pragma once

#include <chrono>

namespace Ticks {

using Length = std::chrono::duration<long long, std::ratio<1, 10'000'000>>;
inline constexpr std::chrono::sys_days yearOne = std::chrono::year(1) / 1 / 1;

constexpr long long From(std::chrono::sys_time<Length> moment) { return (moment - yearOne).count(); }
constexpr std::chrono::sys_seconds ToMoment(long long ticks) {
    return std::chrono::floor<std::chrono::seconds>(yearOne + Length(ticks));
}

}  // namespace Ticks
