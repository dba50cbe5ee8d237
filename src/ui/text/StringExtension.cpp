/*
 * Brings lines with Arabic letters from reading order into display order. ArabicFix cuts the text
 * at line breaks, and FixLine splits each line into pieces, joins the letters, marks the signs
 * that belong to Latin runs, swaps paired tags and then puts the pieces together from last to
 * first. Joining has to come before the turn, because a letter's form depends on its neighbours in
 * reading order. The pieces are changed in place, so their indices hold through all steps.
 */
#include "ui/text/StringExtension.h"

#include <algorithm>
#include <array>
#include <vector>

#include "engine/base/Utf8.h"

namespace {

// The joined forms follow each other in Unicode: isolated, final, and for letters that join to the next one
// initial and medial.
struct Letter {
    // 0 marks a code in the range that has no joined forms here; IsLetter relies on it.
    char32_t isolated = 0;
    bool joinsNext = false;
};

constexpr char32_t firstLetter = 0x621;
constexpr char32_t lastLetter = 0x64A;
constexpr char32_t tatweel = 0x640;
constexpr char32_t lam = 0x644;

// Walks both ranges side by side, moving `form` on by as many forms as the letter has: 0x621 takes
// 0xFE80 alone, 0x622 the two from 0xFE81, and 0x626 the four from 0xFE89.
constexpr std::array<Letter, lastLetter - firstLetter + 1> letters = [] {
    std::array<Letter, lastLetter - firstLetter + 1> table{};
    char32_t form = 0xFE80;
    for (char32_t c = firstLetter; c <= lastLetter; ++c) {
        // These codes have no place in the run of forms, so `form` must not move. Tatweel is among
        // them, which is why the join tests below name it separately.
        if (c > 0x63A && c < 0x641) continue;
        const bool isHamza = c == 0x621;
        // Letters that join to the one before but not to the next, and so have two forms.
        const bool endsJoin = c == 0x622 || c == 0x623 || c == 0x624 || c == 0x625 || c == 0x627 || c == 0x629 ||
                              (c >= 0x62F && c <= 0x632) || c == 0x648 || c == 0x649;
        table[c - firstLetter] = {form, !isHamza && !endsJoin};
        form += isHamza ? 1 : endsJoin ? 2 : 4;
    }
    return table;
}();

bool IsLetter(char32_t c) { return c >= firstLetter && c <= lastLetter && letters[c - firstLetter].isolated; }
bool IsVowelMark(char32_t c) { return c >= 0x64B && c <= 0x652; }
bool JoinsNext(char32_t c) { return c == tatweel || (IsLetter(c) && letters[c - firstLetter].joinsNext); }
bool JoinsPrevious(char32_t c) { return c == tatweel || (IsLetter(c) && c != 0x621); }
bool IsJoinedForm(char32_t c) { return c >= 0xFE80 && c <= 0xFEFC; }

// Lam and an alef are written as one sign.
char32_t LamAlef(char32_t alef) {
    switch (alef) {
        case 0x622:
            return 0xFEF5;
        case 0x623:
            return 0xFEF7;
        case 0x625:
            return 0xFEF9;
        case 0x627:
            return 0xFEFB;
        default:
            return 0;
    }
}

bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }
bool IsLatin(char32_t c) {
    return IsDigit(c) || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
           (c >= 0xC0 && c <= 0x24F && c != 0xD7 && c != 0xF7);
}

char32_t Mirror(char32_t c) {
    constexpr std::u32string_view pairs = U"()[]{}<>«»‹›";
    const std::size_t at = pairs.find(c);
    // Partners stand side by side from an even index, so flipping the lowest bit finds the other:
    // ")" at 1 gives "(" at 0. New pairs must keep to this.
    return at == std::u32string_view::npos ? c : pairs[at ^ 1];
}

// A piece of a line that keeps its inner order: a character, a tag or a placeholder.
struct Piece {
    std::u32string text;
    // Keeps its reading order within a run. Placeholders have it from the start, signs may get it
    // in MarkLatinSigns.
    bool isLatin = false;
    bool isTag = false;
};

bool IsClosing(const Piece& tag) { return tag.text.size() > 1 && tag.text[1] == '/'; }
// "<color=#fff>" and "</color>" both give "color", which is how SwapTags pairs them.
std::u32string_view TagName(const Piece& tag) {
    const std::size_t begin = IsClosing(tag) ? 2 : 1;
    return std::u32string_view(tag.text).substr(begin, tag.text.find_first_of(U"=> ", begin) - begin);
}

// Returns the place behind "}", or `at` itself if no placeholder begins here. At least one digit
// is needed, so "{}" is two plain characters.
std::size_t EndOfPlaceholder(std::u32string_view line, std::size_t at) {
    std::size_t end = at + 1;
    while (end < line.size() && IsDigit(line[end])) ++end;
    return end > at + 1 && end < line.size() && line[end] == '}' ? end + 1 : at;
}

// Returns `at` if no tag begins here. In "a < b" a space follows the angle, so it stays a
// character.
std::size_t EndOfTag(std::u32string_view line, std::size_t at) {
    const bool begins = at + 1 < line.size() && (line[at + 1] == '/' || line[at + 1] == '#' || IsLatin(line[at + 1]));
    const std::size_t end = begins ? line.find('>', at) : std::u32string_view::npos;
    return end == std::u32string_view::npos ? at : end + 1;
}

std::vector<Piece> Split(std::u32string_view line) {
    std::vector<Piece> pieces;
    for (std::size_t at = 0; at < line.size();) {
        const std::size_t end = line[at] == '<'   ? EndOfTag(line, at)
                                : line[at] == '{' ? EndOfPlaceholder(line, at)
                                                  : at;
        if (end > at) {
            const bool isTag = line[at] == '<';
            pieces.push_back({std::u32string(line.substr(at, end - at)), !isTag, isTag});
            at = end;
        } else {
            // Vowel marks are dropped here, so Join finds the letters next to each other.
            if (!IsVowelMark(line[at])) pieces.push_back({std::u32string(1, line[at]), IsLatin(line[at]), false});
            ++at;
        }
    }
    return pieces;
}

// Tags stand between letters without parting them.
const Piece* Neighbour(const std::vector<Piece>& pieces, std::size_t at, int step) {
    // A step of -1 wraps round as an unsigned number: going back from 0 gives a huge index, which
    // ends the loop just as the far end does.
    for (std::size_t i = at + static_cast<std::size_t>(step); i < pieces.size(); i += static_cast<std::size_t>(step)) {
        if (!pieces[i].isTag) return &pieces[i];
    }
    return nullptr;
}

void Join(std::vector<Piece>& pieces) {
    // The letters before any change. Neighbours must be judged by these, as the loop overwrites
    // the pieces with joined forms that IsLetter doesn't know.
    std::vector<char32_t> original(pieces.size());
    for (std::size_t i = 0; i < pieces.size(); ++i) original[i] = pieces[i].isTag ? 0 : pieces[i].text[0];
    const auto neighbour = [&](std::size_t at, int step) {
        const Piece* piece = Neighbour(pieces, at, step);
        return piece ? original[static_cast<std::size_t>(piece - pieces.data())] : 0;
    };
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        const char32_t c = original[i];
        if (!IsLetter(c)) continue;
        const bool joinsBefore = JoinsPrevious(c) && JoinsNext(neighbour(i, -1));
        // Looks at the very next piece: a tag between lam and alef has 0 in `original` and keeps
        // the two apart.
        if (c == lam && i + 1 < pieces.size() && LamAlef(original[i + 1])) {
            pieces[i].text[0] = LamAlef(original[i + 1]) + (joinsBefore ? 1 : 0);
            // Emptied, not erased, so that indices still match `original`. The second step of `i`
            // passes over it.
            pieces[i + 1].text.clear();
            ++i;
            continue;
        }
        const bool joinsAfter = JoinsNext(c) && JoinsPrevious(neighbour(i, 1));
        // The offsets follow the order of the forms: 0 isolated, 1 final, 2 initial, 3 medial. Beh
        // between two joining letters becomes 0xFE8F + 3 = 0xFE92.
        pieces[i].text[0] = letters[c - firstLetter].isolated + (joinsBefore ? 1 : 0) + (joinsAfter ? 2 : 0);
    }
}

// Digits take their signs and separators with them: "1,250", "3/15", "01:02:05", "+5", "50%", "$5". So do Latin words:
// "me@example.com", "Anne-Marie", "a82b-8ed9".
void MarkLatinSigns(std::vector<Piece>& pieces) {
    const auto characterAt = [&](std::size_t i) {
        // Beyond either end, and for tags, placeholders and emptied pieces, a space answers. So `i
        // - 1` may wrap round at 0.
        return i < pieces.size() && !pieces[i].isTag && pieces[i].text.size() == 1 ? pieces[i].text[0] : U' ';
    };
    const auto isDigit = [&](std::size_t i) { return IsDigit(characterAt(i)); };
    const auto isLatin = [&](std::size_t i) { return IsLatin(characterAt(i)); };
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        if (pieces[i].isTag || pieces[i].text.size() != 1) continue;
        const char32_t c = pieces[i].text[0];
        const auto isOneOf = [c](std::u32string_view signs) { return signs.find(c) != std::u32string_view::npos; };
        const bool separates = isOneOf(U",./:") && isDigit(i - 1) && isDigit(i + 1);
        const bool leads = isOneOf(U"+-×$€£") && isDigit(i + 1);
        const bool trails = isOneOf(U"%$€£") && isDigit(i - 1);
        const bool isWithinWord =
            isOneOf(U"@.-_/:&'’") && isLatin(i - 1) && isLatin(i + 1) && !(isDigit(i - 1) && isDigit(i + 1));
        if (separates || leads || trails || isWithinWord) pieces[i].isLatin = true;
    }
}

// Single spaces between two Latin pieces belong to the run.
std::size_t EndOfRun(const std::vector<Piece>& pieces, std::size_t begin) {
    std::size_t end = begin;
    while (end < pieces.size() && pieces[end].isLatin) {
        ++end;
        const bool goesOn = end + 1 < pieces.size() && pieces[end].text == U" " && pieces[end + 1].isLatin;
        if (goesOn) ++end;
    }
    return end;
}

// After the turn a closing tag stands before its text: the two of a pair change places.
void SwapTags(std::vector<Piece>& pieces) {
    std::vector<std::size_t> open;
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        if (!pieces[i].isTag) continue;
        if (!IsClosing(pieces[i])) {
            open.push_back(i);
            continue;
        }
        // Searches from the latest opening tag back, so nested tags of one name pair from the
        // inside out. A closing tag without a partner stays as it is.
        const auto opener = std::find_if(open.rbegin(), open.rend(),
                                         [&](std::size_t o) { return TagName(pieces[o]) == TagName(pieces[i]); });
        if (opener == open.rend()) continue;
        // "<b>", "X", "</b>" becomes "</b>", "X", "<b>", and the turn in FixLine then gives
        // "<b>X</b>" again.
        std::swap(pieces[*opener].text, pieces[i].text);
        // A reverse iterator's base lies one element further on; the step makes it point at the
        // opener itself.
        open.erase(std::next(opener).base());
    }
}

std::u32string FixLine(std::u32string_view line) {
    // A line whose letters already are joined forms has none for IsLetter, so a second pass
    // doesn't turn it back.
    if (std::ranges::none_of(line, IsLetter)) return std::u32string(line);
    std::vector<Piece> pieces = Split(line);
    Join(pieces);
    MarkLatinSigns(pieces);
    SwapTags(pieces);

    std::vector<std::u32string> turned;
    for (std::size_t i = 0; i < pieces.size();) {
        const std::size_t end = EndOfRun(pieces, i);
        if (end == i) {
            std::u32string text = pieces[i].text;
            // Brackets must open the other way once turned: "(abc)" leaves ")", "abc", "(" in
            // `turned`, which reads "(abc)" from the back. The piece is empty where Join merged an
            // alef into its lam.
            if (!pieces[i].isTag && !text.empty()) text[0] = Mirror(text[0]);
            turned.push_back(std::move(text));
            ++i;
            continue;
        }
        std::u32string run;
        for (; i < end; ++i) run += pieces[i].text;
        turned.push_back(std::move(run));
    }
    std::u32string out;
    for (auto piece = turned.rbegin(); piece != turned.rend(); ++piece) out += *piece;
    return out;
}

}  // namespace

namespace StringExtension {

bool HasArabicLetters(std::string_view text) {
    for (std::size_t at = 0; at < text.size();) {
        const char32_t c = NextUtf8(text, at);
        if (IsLetter(c) || IsJoinedForm(c)) return true;
    }
    return false;
}

std::string ArabicFix(std::string_view text) {
    std::string out;
    for (std::size_t begin = 0;;) {
        const std::size_t end = text.find('\n', begin);
        // On the last line `end` is npos; the length is then too large and substr cuts it at the
        // end of the text.
        const std::string_view line = text.substr(begin, end - begin);
        out += HasArabicLetters(line) ? EncodeUtf8(FixLine(DecodeUtf8(line))) : std::string(line);
        if (end == std::string_view::npos) return out;
        out += '\n';
        begin = end + 1;
    }
}

std::string ToUpper(std::string_view text) {
    std::string out;
    bool isTag = false;
    for (std::size_t at = 0; at < text.size();) {
        const char32_t c = NextUtf8(text, at);
        // The closing angle already counts as outside. After an angle that is never closed, the
        // rest keeps its case.
        isTag = c == '<' || (isTag && c != '>');
        AppendUtf8(out, isTag ? c : ToCapital(c));
    }
    return out;
}

std::string Reverse(std::string_view text) {
    // Turned as decoded characters, since reversing the bytes would break those longer than one
    // byte.
    std::u32string characters = DecodeUtf8(text);
    std::ranges::reverse(characters);
    return EncodeUtf8(characters);
}

}  // namespace StringExtension
