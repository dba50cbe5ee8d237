// Small counters that begin anew each day (PlayerDay).
#pragma once

#include <string_view>

namespace PlayerPrefsUtils {

int GetTimesDoneTodayForItem(std::string_view counter);
void IncrementTimesDoneTodayForItem(std::string_view counter, int times = 1);

}  // namespace PlayerPrefsUtils
