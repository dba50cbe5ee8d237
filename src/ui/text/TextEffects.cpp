/*
 * Reveals a text line by line, writing the whole text to the label at each step with the
 * unrevealed part behind a tag of zero opacity. The layout therefore has all characters from the
 * first step on.
 */
#include "ui/text/TextEffects.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/base/Utf8.h"
#include "ui/text/StringExtension.h"

namespace {

constexpr double secondsPerLetter = 0.01;
constexpr std::string_view hidden = "<alpha=#00>";

// Behind the next character, or behind a whole tag. An angle that is never closed is a character.
std::size_t Next(std::string_view line, std::size_t at) {
    const std::size_t end = line[at] == '<' ? line.find('>', at) : std::string_view::npos;
    if (end != std::string_view::npos) return end + 1;
    NextUtf8(line, at);
    return at;
}

// Needs `at` above 0. Bytes of the form 10xxxxxx continue a UTF-8 character, so it steps back to
// the character's first byte.
std::size_t Previous(std::string_view line, std::size_t at) {
    const std::size_t start = line[at - 1] == '>' ? line.rfind('<', at) : std::string_view::npos;
    if (start != std::string_view::npos) return start;
    do --at;
    while (at > 0 && (line[at] & 0xC0) == 0x80);
    return at;
}

}  // namespace

Routine TextEffects::RevealTextCoroutine(Handle<Label> label, std::string text, std::function<void()> onComplete) {
    std::size_t end = 0;
    for (std::size_t begin = 0; begin < text.size(); begin = end) {
        // The line takes its break along: "ab\ncd" ends at 3, then at 5. Without a break, npos is
        // cut to the last index.
        end = std::min(text.find('\n', begin), text.size() - 1) + 1;
        const std::string before = text.substr(0, begin);
        const std::string line = text.substr(begin, end - begin);
        const std::string after = text.substr(end);
        const bool isFromRight = StringExtension::HasArabicLetters(line);
        std::size_t at = isFromRight ? line.size() : 0;
        // If the label goes away, the remaining lines pass without waiting and onComplete still
        // runs.
        while (at != (isFromRight ? 0 : line.size()) && label) {
            at = isFromRight ? Previous(line, at) : Next(line, at);
            const std::string left = line.substr(0, at);
            const std::string right = line.substr(at);
            // From the right, the hidden part comes first, so opacity has to be given back before
            // `right` and taken again before `after`.
            label->text = isFromRight ? Text(before, hidden, left, "</alpha>", right, hidden, after)
                                      : Text(before, left, hidden, right, after);
            co_await Seconds(secondsPerLetter);
        }
    }
    if (onComplete) onComplete();
}
