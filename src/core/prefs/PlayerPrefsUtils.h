// Small counters that begin anew each day.
#pragma once

#include <string_view>

namespace PlayerPrefsUtils {

// Days are the device's own.
int GetTimesDoneTodayForItem(std::string_view counter);
void IncrementTimesDoneTodayForItem(std::string_view counter, int times = 1);

}  // namespace PlayerPrefsUtils
