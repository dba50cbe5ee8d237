/*
 * Holds the letter sets of seven languages and converts between the one-char codes in which words
 * are kept and the text that a player sees. Letters::Of hands out one shared object per language,
 * which refers to a constant table in bag order and keeps a sorted list of the codes beside it.
 * Points, display and bag come from the table, while LetterAt follows the sorted list. A symbol
 * such as '!' stands for different letters in different languages, so a coded word has a meaning
 * only together with its language.
 */
#include "levels/Letters.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace {

// In the order in which the bag is filled: letter, points, tiles, and how it is shown.
constexpr LetterInfo english[] = {{'e', 1, 12}, {'a', 1, 9}, {'i', 1, 9}, {'o', 1, 8}, {'n', 1, 6}, {'r', 1, 6},
                                  {'t', 1, 6},  {'l', 1, 4}, {'s', 1, 4}, {'u', 1, 4}, {'d', 2, 4}, {'g', 2, 3},
                                  {'b', 3, 2},  {'c', 3, 2}, {'m', 3, 2}, {'p', 3, 2}, {'f', 4, 2}, {'h', 4, 2},
                                  {'v', 4, 2},  {'w', 4, 2}, {'y', 4, 2}, {'k', 5, 1}, {'j', 8, 1}, {'x', 8, 1},
                                  {'q', 10, 1}, {'z', 10, 1}};

constexpr LetterInfo french[] = {{'e', 1, 15}, {'a', 1, 9}, {'i', 1, 8}, {'n', 1, 6},  {'o', 1, 6},  {'r', 1, 6},
                                 {'s', 1, 6},  {'t', 1, 6}, {'u', 1, 6}, {'l', 1, 5},  {'d', 2, 3},  {'m', 2, 3},
                                 {'g', 2, 2},  {'b', 3, 2}, {'c', 3, 2}, {'p', 3, 2},  {'f', 4, 2},  {'h', 4, 2},
                                 {'v', 4, 2},  {'j', 8, 1}, {'q', 8, 1}, {'k', 10, 1}, {'w', 10, 1}, {'x', 10, 1},
                                 {'y', 10, 1}, {'z', 10, 1}};

// Without j, k, w, x and y: they get no tiles, score 0 and are missing from the alphabet.
constexpr LetterInfo italian[] = {{'o', 1, 15}, {'a', 1, 14}, {'i', 1, 12}, {'e', 1, 11}, {'c', 2, 6}, {'r', 2, 6},
                                  {'s', 2, 6},  {'t', 2, 6},  {'l', 3, 5},  {'m', 3, 5},  {'n', 3, 5}, {'u', 3, 5},
                                  {'b', 5, 3},  {'d', 5, 3},  {'f', 5, 3},  {'p', 5, 3},  {'v', 5, 3}, {'g', 8, 2},
                                  {'h', 8, 2},  {'z', 8, 2},  {'q', 10, 1}};

// Ä, Ö and Ü have the codes '!', '@' and '#', in the order of beyondZ, so the sorted alphabet ends
// in Ä, Ö, Ü whatever their places in this list.
constexpr LetterInfo german[] = {{'e', 1, 15},     {'n', 1, 9},      {'s', 1, 7},  {'i', 1, 6},      {'r', 1, 6},
                                 {'t', 1, 6},      {'u', 1, 6},      {'a', 1, 5},  {'d', 1, 4},      {'h', 2, 4},
                                 {'g', 2, 3},      {'l', 2, 3},      {'o', 2, 3},  {'m', 3, 4},      {'b', 3, 2},
                                 {'w', 3, 1},      {'z', 3, 1},      {'c', 4, 2},  {'f', 4, 2},      {'k', 4, 2},
                                 {'p', 4, 1},      {'!', 6, 1, "Ä"}, {'j', 6, 1},  {'#', 8, 1, "Ü"}, {'v', 6, 1},
                                 {'@', 6, 1, "Ö"}, {'x', 8, 1},      {'q', 10, 1}, {'y', 10, 1}};

constexpr LetterInfo spanish[] = {{'a', 1, 12}, {'e', 1, 12}, {'o', 1, 9},      {'i', 1, 6}, {'s', 1, 6},
                                  {'n', 1, 5},  {'r', 1, 6},  {'u', 1, 5},      {'l', 1, 5}, {'t', 1, 4},
                                  {'d', 2, 5},  {'g', 2, 2},  {'c', 3, 5},      {'b', 3, 2}, {'m', 3, 2},
                                  {'p', 3, 2},  {'h', 4, 3},  {'f', 4, 1},      {'v', 4, 1}, {'y', 4, 1},
                                  {'q', 5, 1},  {'j', 8, 1},  {'!', 8, 1, "Ñ"}, {'x', 8, 1}, {'z', 10, 1}};

constexpr LetterInfo portuguese[] = {
    {'a', 1, 14}, {'e', 1, 11}, {'i', 1, 10}, {'o', 1, 10}, {'s', 1, 8}, {'u', 1, 7}, {'m', 1, 6}, {'r', 1, 6},
    {'t', 1, 5},  {'d', 2, 5},  {'l', 2, 5},  {'c', 2, 4},  {'p', 2, 4}, {'n', 3, 4}, {'b', 3, 3}, {'!', 3, 2, "Ç"},
    {'f', 4, 2},  {'g', 4, 2},  {'h', 4, 2},  {'v', 4, 2},  {'j', 5, 2}, {'q', 6, 1}, {'x', 8, 1}, {'z', 8, 1}};

// The codes don't follow the sound: 'b' is yeh, and beh is 'k'. Each entry needs its shown form,
// since GetCharacterToDisplay would otherwise give a Latin capital or the bare symbol.
constexpr LetterInfo arabic[] = {
    {'a', 1, 10, "\u0627"},  // alef
    {'b', 1, 5, "\u064A"},   // yeh
    {'c', 1, 4, "\u0644"},   // lam
    {'d', 1, 4, "\u062C"},   // jeem
    {'e', 1, 3, "\u062D"},   // hah
    {'f', 1, 3, "\u062E"},   // khah
    {'g', 1, 3, "\u0645"},   // meem
    {'h', 1, 3, "\u0646"},   // noon
    {'i', 1, 3, "\u0647"},   // heh
    {'j', 1, 3, "\u0648"},   // waw
    {'&', 1, 3, "\u0629"},   // teh marbuta
    {'k', 2, 4, "\u0628"},   // beh
    {'l', 2, 3, "\u0631"},   // reh
    {'m', 2, 4, "\u062A"},   // teh
    {'n', 2, 3, "\u062F"},   // dal
    {'o', 2, 3, "\u0633"},   // seen
    {'p', 2, 3, "\u062B"},   // theh
    {'q', 3, 3, "\u0641"},   // feh
    {'r', 3, 3, "\u0642"},   // qaf
    {'s', 3, 3, "\u0630"},   // thal
    {'t', 3, 3, "\u0634"},   // sheen
    {'u', 3, 3, "\u0632"},   // zain
    {'v', 4, 3, "\u0635"},   // sad
    {'w', 4, 3, "\u0636"},   // dad
    {'x', 4, 3, "\u0639"},   // ain
    {'y', 4, 3, "\u0643"},   // kaf
    {'z', 4, 2, "\u0637"},   // tah
    {'!', 5, 2, "\u0638"},   // zah
    {'@', 6, 2, "\u0626"},   // yeh with hamza above
    {'^', 6, 2, "\u0649"},   // alef maksura
    {'#', 8, 2, "\u063A"},   // ghain
    {'$', 8, 2, "\u0621"},   // hamza
    {'%', 10, 2, "\u0624"},  // waw with hamza above
};

// The place in this string decides the sort order after z, so reordering it changes comparisons
// and LetterAt.
constexpr std::string_view beyondZ = "!@#$%^&";

char Upper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; }

}  // namespace

// Keeps views of the name and the table, not copies, so both have to outlive the object.
Letters::Letters(std::string_view languageName, std::span<const LetterInfo> letters)
    : language(languageName), inBagOrder(letters) {
    for (const LetterInfo& info : inBagOrder) alphabet += info.letter;
    // The codes arrive in bag order, for English e, a, i, and end up as a, b, c. SortKey needs the
    // language, which the initialisers have set by now.
    std::ranges::sort(alphabet, {}, [this](char letter) { return SortKey(letter); });
}

// The objects are built on the first call and live until the program ends, so the reference may be
// kept. The name has to match exactly, case included. The fallback has an empty bag, scores 0 for
// each letter and gives '-' for each index.
const Letters& Letters::Of(std::string_view language) {
    static const Letters languages[] = {{"English", english}, {"French", french},   {"Italian", italian},
                                        {"German", german},   {"Spanish", spanish}, {"Portuguese", portuguese},
                                        {"Arabic", arabic}};
    static const Letters none("", {});

    for (const Letters& letters : languages) {
        if (letters.language == language) return letters;
    }
    Log::Error("Language not supported ", language);
    return none;
}

std::string Letters::Bag() const {
    std::string bag;
    // The count comes first in append: the English bag starts with twelve e and nine a, and holds
    // 98 tiles in all.
    for (const LetterInfo& info : inBagOrder) bag.append(info.tiles, info.letter);
    return bag;
}

// Compares the stored code as it is, so a capital finds nothing; callers that take either case
// lower the letter first.
const LetterInfo* Letters::Find(char letter) const {
    auto found = std::ranges::find(inBagOrder, letter, &LetterInfo::letter);
    return found == inBagOrder.end() ? nullptr : &*found;
}

int Letters::GetPointsForLetter(char letter) const {
    const LetterInfo* info = Find(LowerLetter(letter));
    return info ? info->points : 0;
}

char Letters::LetterAt(int alphabetIndex) const {
    // A negative index gives '-' as well.
    return alphabetIndex >= 0 && alphabetIndex < std::ssize(alphabet) ? alphabet[alphabetIndex] : '-';
}

// Doubled codes leave room for the n with tilde after n, and for the c with cedilla after c.
int Letters::SortKey(char letter) const {
    // In Spanish n is 220, Ñ 221 and o 222; in Portuguese c is 198, Ç 199 and d 200.
    if (letter == '!' && language == "Spanish") return 2 * 'n' + 1;
    if (letter == '!' && language == "Portuguese") return 2 * 'c' + 1;
    size_t symbol = beyondZ.find(letter);
    // z gives 244, '!' 246 and '&' 258, so the symbols follow z without sharing a key with a
    // letter.
    return symbol == beyondZ.npos ? 2 * letter : 2 * ('z' + 1 + static_cast<int>(symbol));
}

// Expects the lower-case code. A code that the language lacks isn't refused: a small letter comes
// back as its capital, anything else unchanged.
std::string Letters::GetCharacterToDisplay(char letter) const {
    const LetterInfo* info = Find(letter);
    return info && !info->shownAs.empty() ? std::string(info->shownAs) : std::string(1, Upper(letter));
}

std::string Letters::GetWordWithProperCharacters(std::string_view word) const {
    // English keeps the case it was given, while the other languages come out in capitals: "cat"
    // stays "cat", but German "!b" becomes "ÄB".
    if (language == "English") return std::string(word);
    std::string shown;
    for (char letter : word) shown += GetCharacterToDisplay(LowerLetter(letter));
    return shown;
}

std::string Letters::GetWordFromProperCharacters(std::string_view shown) const {
    if (language == "English") return std::string(shown);
    std::string word;
    // Takes the text apart from the front, letter by letter. Only capitals match, as letters are
    // shown that way, and one sign without a match makes the whole result empty. English has
    // already returned without this check.
    while (!shown.empty()) {
        const auto found = std::ranges::find_if(
            alphabet, [&](char letter) { return shown.starts_with(GetCharacterToDisplay(letter)); });
        if (found == alphabet.end()) return {};
        word += *found;
        // The size counts bytes, not letters: two for Ä, one for A.
        shown.remove_prefix(GetCharacterToDisplay(*found).size());
    }
    return word;
}
