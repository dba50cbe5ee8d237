// Numbers as the level's displays write them.
#pragma once

#include <string>

#include "engine/base/Text.h"

// Fills up to two places: 7 becomes 07, while 12 and 123 stay as they are.
inline std::string TwoDigits(int number) { return number < 10 ? Text("0", number) : Text(number); }

inline std::string GroupedDigits(int number) {
    std::string digits = Text(number);
    // Works from the right, so each comma leaves the places still to come unmoved. The limit keeps
    // a comma from following the minus sign: -123456 becomes -123,456.
    for (int i = static_cast<int>(digits.size()) - 3; i > (number < 0 ? 1 : 0); i -= 3) {
        digits.insert(static_cast<std::size_t>(i), ",");
    }
    return digits;
}
