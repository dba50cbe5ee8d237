/*
 * Turns whole numbers into text, padded to two digits or parted into groups of three.
 */
#include "ui/text/ShownNumber.h"

#include "engine/base/Text.h"
#include "ui/text/Localization.h"

std::string TwoDigits(int number) { return number < 10 ? Text("0", number) : Text(number); }

std::string GroupedDigits(int number) {
    std::string digits = Text(number);
    if (digits.size() <= 3) return digits;
    const std::string separator = Localization::Get("number.separator");
    // Goes from the right, so places further left stay valid. The sign gets no separator:
    // "-123456" is cut at 4, and 1 ends the loop.
    for (int i = static_cast<int>(digits.size()) - 3; i > (number < 0 ? 1 : 0); i -= 3) {
        digits.insert(static_cast<std::size_t>(i), separator);
    }
    return digits;
}
