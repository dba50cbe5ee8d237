/*
 * Picks the key whose form fits a count in the current language, and falls back to the plain key
 * where that form has no text.
 */
#include "ui/text/CountedText.h"

#include "engine/base/Text.h"
#include "ui/text/Localization.h"

namespace {

std::string_view FormFor(int count, std::string_view language) {
    if (count == 1) return ".singular";
    if (language != "Arabic") return {};
    if (count == 2) return ".two";
    // In Arabic 103 takes .few and 111 .many, while 100, 101 and 102 take the plain key.
    const int lastTwoDigits = count % 100;
    if (lastTwoDigits >= 3 && lastTwoDigits <= 10) return ".few";
    return lastTwoDigits >= 11 ? ".many" : "";
}

}  // namespace

std::string CountedKey(std::string_view key, int count) {
    std::string counted = Text(key, FormFor(count, Localization::Language()));
    return Localization::Exists(counted) ? counted : std::string(key);
}

std::string CountedText(std::string_view key, int count, bool fix) {
    return Localization::Get(CountedKey(key, count), fix);
}
