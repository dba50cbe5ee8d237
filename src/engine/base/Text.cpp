#include "engine/base/Text.h"

#include <charconv>

namespace {

template <class Number>
void AppendNumber(std::string& out, Number value) {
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
