/*
 * Turns UTF-8 into code points and back. DecodeUtf8 repeats NextUtf8 until the text is used up,
 * which broken input cannot hold up, since a call takes at least one byte.
 */
#include "engine/base/Utf8.h"

// at must lie within the text, as the first byte is read unchecked.
char32_t NextUtf8(std::string_view text, std::size_t& at) {
    constexpr char32_t broken = 0xFFFD;
    const auto first = static_cast<unsigned char>(text[at++]);
    if (first < 0x80) return first;
    // 0xC0 and 0xC1 could only begin overlong forms, so they count as broken.
    const int followers = first >= 0xF0 && first < 0xF8 ? 3 : first >= 0xE0 ? 2 : first >= 0xC2 ? 1 : 0;
    if (followers == 0 || first >= 0xF8) return broken;
    // Keeps the lead byte's own bits: é is 0xC3 0xA9, so 3, then 3 << 6 | 0x29 = 0xE9.
    char32_t character = first & (0x3F >> followers);
    for (int i = 0; i < followers; ++i) {
        // A byte that does not continue the character stays unread and begins the next one.
        if (at >= text.size() || (static_cast<unsigned char>(text[at]) & 0xC0) != 0x80) return broken;
        character = character << 6 | (static_cast<unsigned char>(text[at++]) & 0x3F);
    }
    // Refuses overlong forms: 0xE0 0x80 0x80 gives 0, below the 0x800 that three bytes need.
    constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
    const bool isValid =
        character >= smallest[followers] && character <= 0x10FFFF && (character < 0xD800 || character > 0xDFFF);
    return isValid ? character : broken;
}

std::u32string DecodeUtf8(std::string_view text) {
    std::u32string out;
    out.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) out += NextUtf8(text, at);
    return out;
}

void AppendUtf8(std::string& out, char32_t c) {
    if (c < 0x80) {
        out += static_cast<char>(c);
    } else if (c < 0x800) {
        out += {static_cast<char>(0xC0 | c >> 6), static_cast<char>(0x80 | (c & 0x3F))};
    } else if (c < 0x10000) {
        out += {static_cast<char>(0xE0 | c >> 12), static_cast<char>(0x80 | (c >> 6 & 0x3F)),
                static_cast<char>(0x80 | (c & 0x3F))};
    } else {
        out += {static_cast<char>(0xF0 | c >> 18), static_cast<char>(0x80 | (c >> 12 & 0x3F)),
                static_cast<char>(0x80 | (c >> 6 & 0x3F)), static_cast<char>(0x80 | (c & 0x3F))};
    }
}

std::string EncodeUtf8(std::u32string_view text) {
    std::string out;
    out.reserve(text.size() * 2);
    for (const char32_t character : text) AppendUtf8(out, character);
    return out;
}

char32_t ToCapital(char32_t character) {
    if (character == U'œ') return U'Œ';
    if (character == U'ß') return U'ẞ';
    const bool isSmall =
        (character >= 'a' && character <= 'z') || (character >= U'à' && character <= U'þ' && character != U'÷');
    // Here capitals lie 0x20 lower: é 0xE9 becomes É 0xC9.
    return isSmall ? character - 0x20 : character;
}
