/*
 * Appends values as text independently of the locale, and trims or lowers text byte by byte.
 */
#include "engine/base/Text.h"

#include <algorithm>
#include <charconv>

namespace {

template <class Number>
void AppendNumber(std::string& out, Number value) {
    // The longest 64-bit integer takes 20 characters. to_chars writes no closing zero, so its end
    // pointer bounds what is appended.
    char digits[40];
    const auto [end, error] = std::to_chars(digits, digits + sizeof digits, value);
    out.append(digits, end);
}

}  // namespace

void AppendText(std::string& out, std::string_view value) { out += value; }
void AppendText(std::string& out, bool value) { out += value ? "true" : "false"; }
void AppendText(std::string& out, long long value) { AppendNumber(out, value); }
void AppendText(std::string& out, unsigned long long value) { AppendNumber(out, value); }

// Six significant digits: what a person wants to read in a log.
void AppendText(std::string& out, double value) {
    char digits[40];
    const auto [end, error] = std::to_chars(digits, digits + sizeof digits, value, std::chars_format::general, 6);
    out.append(digits, end);
}

std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n";
    // In blank text nothing is found, and min turns npos into the whole length; below, npos + 1
    // then wraps to 0, which gives an empty view.
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    return text.substr(0, text.find_last_not_of(blanks) + 1);
}

std::string ToLower(std::string_view text) {
    std::string lower(text);
    for (char& letter : lower) {
        // Bytes of longer UTF-8 characters lie outside A to Z and stay.
        if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
    }
    return lower;
}
