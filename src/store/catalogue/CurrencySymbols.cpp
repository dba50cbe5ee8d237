/*
 * Turns a currency code and an amount into a price text: `SignOf` looks the code up in a fixed
 * table, `LetterCount` measures the sign, and `PriceText` joins sign and number, with a space
 * between them where the sign is long.
 */
#include "store/catalogue/CurrencySymbols.h"

#include <cstdio>

#include "engine/base/Text.h"

namespace {

struct Sign {
    std::string_view sign;
    std::string_view codes;
};
constexpr Sign signs[] = {
    {"$", "ARS AUD BBD BMD BND BSD CAD CLP COP FJD GYD HKD KYD LRD MXN NAD NZD SBD SGD SRD SVC TVD USD XCD"},
    {"£", "EGP FKP GBP GGP GIP IMP JEP LBP SHP SYP"},
    {"KR", "DKK EEK ISK NOK SEK"},
    {"¥", "CNY JPY"},
    {"€", "EUR"},
    {"$B", "BOB"},
    {"$U", "UYU"},
    {"B/.", "PAB"},
    {"BS", "VEF"},
    {"BZ$", "BZD"},
    {"C$", "NIO"},
    {"FT", "HUF"},
    {"GS", "PYG"},
    {"J$", "JMD"},
    {"KM", "BAM"},
    {"KN", "HRK"},
    {"L", "HNL"},
    {"LEI", "RON"},
    {"LEK", "ALL"},
    {"LS", "LVL"},
    {"LT", "LTL"},
    {"MT", "MZN"},
    {"P", "BWP"},
    {"Q", "GTQ"},
    {"R", "ZAR"},
    {"R$", "BRL"},
    {"RD$", "DOP"},
    {"RM", "MYR"},
    {"RP", "IDR"},
    {"S", "SOS"},
    {"S/.", "PEN"},
    {"TT$", "TTD"},
    {"Z$", "ZWD"},
    {"РУБ", "RUB"},
};

std::string_view SignOf(std::string_view code) {
    for (const Sign& known : signs) {
        if (!code.empty() && known.codes.find(code) != std::string_view::npos) return known.sign;
    }
    // "CHF" is in no entry, so it stands in for its own sign and, with three letters, gets the
    // space.
    return code;
}

std::size_t LetterCount(std::string_view utf8) {
    std::size_t count = 0;
    // UTF-8 continuation bytes have the form 10xxxxxx and aren't counted: "РУБ" is 3 letters in 6
    // bytes and gets a space, "R$" is 2 and gets none.
    for (const char byte : utf8) count += (byte & 0xC0) != 0x80;
    return count;
}

}  // namespace

std::string PriceText(std::string_view currencyCode, double amount) {
    constexpr std::size_t longSign = 3;
    const std::string_view sign = SignOf(currencyCode);
    char number[32];
    std::snprintf(number, sizeof(number), "%.2f", amount);
    return Text(sign, LetterCount(sign) >= longSign ? " " : "", number);
}
