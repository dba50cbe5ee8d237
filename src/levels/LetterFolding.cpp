/*
 * Turns a word in Unicode letters into the one-char codes of a language, or into an empty string
 * when one of its letters has no code there. Each letter first loses its case and its alef
 * variant, is then looked up among the letters that the language itself shows, and is reduced to
 * plain letters only when that fails. The lookup tables are built from Letters when a language is
 * first asked for, and kept.
 */
#include "levels/LetterFolding.h"

#include <map>

#include "engine/base/Utf8.h"
#include "levels/Letters.h"

namespace {

char32_t LowerCase(char32_t c) {
    const bool isLatin = (c >= 'A' && c <= 'Z') || (c >= 0xC0 && c <= 0xDE && c != 0xD7);
    if (isLatin) return c + 32;
    if (c >= 0x100 && c < 0x180 && c != 0x130 && c != 0x131 && c != 0x138 && c != 0x178) {
        // Capitals and small letters alternate here, but the parity of the capitals depends on the
        // range: 0x152 is even and becomes 0x153, 0x179 is odd and becomes 0x17A.
        const bool isEvenUpper = c < 0x139 || (c > 0x148 && c < 0x179);
        return isEvenUpper == (c % 2 == 0) ? c + 1 : c;
    }
    return c;
}

// What an accented letter is without its accent.
std::string_view Plain(char32_t c) {
    static const std::map<char32_t, std::string_view> plain = [] {
        std::map<char32_t, std::string_view> table{{U'ß', "ss"}, {U'œ', "oe"}, {U'æ', "ae"}};
        const std::pair<const char32_t*, std::string_view> groups[] = {
            {U"àáâãäåā", "a"}, {U"ç", "c"},       {U"èéêëē", "e"}, {U"ìíîïī", "i"},
            {U"ñ", "n"},       {U"òóôõöøō", "o"}, {U"ùúûüū", "u"}, {U"ýÿ", "y"}};
        for (const auto& [letters, base] : groups) {
            for (const char32_t* letter = letters; *letter; ++letter) table[*letter] = base;
        }
        return table;
    }();
    const auto found = plain.find(c);
    return found == plain.end() ? std::string_view() : found->second;
}

bool IsMark(char32_t c) { return (c >= 0x64B && c <= 0x652) || c == 0x670 || c == 0x640; }
char32_t OneAlef(char32_t c) { return c == 0x622 || c == 0x623 || c == 0x625 || c == 0x671 ? 0x627 : c; }

// The letters that a language shows in another way than their code.
using Own = std::map<char32_t, char>;

Own OwnLetters(const Letters& letters) {
    Own own;
    for (const char letter : letters.Alphabet()) {
        const std::u32string shown = DecodeUtf8(letters.GetCharacterToDisplay(letter));
        own[LowerCase(shown[0])] = letter;
    }
    return own;
}

const Own& OwnLettersOf(std::string_view language) {
    // An unknown language is kept with an empty table, so each of its letters fails in FoldWord.
    static std::map<std::string, Own, std::less<>> all;
    auto found = all.find(language);
    if (found == all.end()) found = all.emplace(language, OwnLetters(Letters::Of(language))).first;
    return found->second;
}

}  // namespace

std::string FoldWord(std::u32string_view word, std::string_view language) {
    const Own& own = OwnLettersOf(language);
    std::string folded;
    for (const char32_t written : word) {
        if (IsMark(written)) continue;
        const char32_t letter = OneAlef(LowerCase(written));
        // The language's own letters come first: German ä is found here as '!', while French ä
        // goes on to Plain and becomes 'a'.
        if (const auto found = own.find(letter); found != own.end()) {
            folded += found->second;
            continue;
        }
        const std::string_view plain = Plain(letter);
        if (plain.empty()) return {};
        for (const char part : plain) {
            // Plain letters need the lookup too, as their codes can mean something else: in Arabic
            // 'e' is the code of hah, so é has to fail there.
            const auto found = own.find(static_cast<char32_t>(part));
            if (found == own.end()) return {};
            folded += found->second;
        }
    }
    return folded;
}
