// Whether a text is a number from its first character to its last, and which.
#pragma once

#include <charconv>
#include <concepts>
#include <string_view>
#include <system_error>

template <class Number>
bool ParseNumber(std::string_view text, Number& number, std::same_as<int> auto... base) {
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number, base...);
    return error == std::errc() && stop == end;
}
