// The day by the player's calendar, for all that comes once a day. Another date counts as soon as a day has really
// passed: a clock that is moved brings nothing twice, and one that was wrong for a while keeps nobody waiting.
#pragma once

#include <chrono>

namespace PlayerDay {

std::chrono::sys_days Today();
int DaysSince(std::chrono::sys_days day);  // 0 on that day only; 1 where the clock was ahead on it
long long SecondsLeft();                   // until the next one

}  // namespace PlayerDay
