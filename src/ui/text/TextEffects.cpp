#include "ui/text/TextEffects.h"

#include "engine/base/Utf8.h"
#include "ui/text/StringExtension.h"

namespace {

constexpr double secondsPerLetter = 0.01;
constexpr std::string_view hidden = "<alpha=#00>";

// Behind the next character, or behind a whole tag. An angle that is never closed is a character.
std::size_t Next(const std::string& text, std::size_t at) {
    const std::size_t end = text[at] == '<' ? text.find('>', at) : std::string::npos;
    if (end != std::string::npos) return end + 1;
    NextUtf8(text, at);
    return at;
}

std::size_t Previous(const std::string& text, std::size_t at) {
    const std::size_t start = text[at - 1] == '>' ? text.rfind('<', at) : std::string::npos;
    if (start != std::string::npos) return start;
    do --at;
    while (at > 0 && (text[at] & 0xC0) == 0x80);
    return at;
}

}  // namespace

Routine TextEffects::RevealTextCoroutine(Handle<Label> label, std::string text, std::function<void()> onComplete) {
    const bool isFromRight = StringExtension::HasArabicLetters(text);
    std::size_t at = isFromRight ? text.size() : 0;
    const std::size_t end = text.size() - at;
    while (at != end && label) {
        at = isFromRight ? Previous(text, at) : Next(text, at);
        const std::string before = text.substr(0, at);
        const std::string after = text.substr(at);
        label->text =
            isFromRight ? std::string(hidden) + before + "</alpha>" + after : before + std::string(hidden) + after;
        co_await Seconds(secondsPerLetter);
    }
    if (onComplete) onComplete();
}
