/*
 * Loads a language's dictionary, rude words and list of known words, and finds words that a set of
 * letters can form. Known words are tried first and must still be valid by the dictionary; only
 * when none fits does a search go through the graph or through triples of letters. A graph that
 * can't be read stays null, so without a dictionary no word is valid, and without a rude graph
 * none is rude.
 */
#include "board/words/LanguageWords.h"

#include <algorithm>
#include <bitset>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/storage/Files.h"

namespace {

using LetterCounts = std::array<int, SharpDawg::symbolCount>;

LetterCounts Count(std::string_view letters) {
    LetterCounts counts{};
    for (const char letter : letters) {
        const int symbol = SharpDawg::SymbolOf(letter);
        if (symbol >= 0) ++counts[static_cast<std::size_t>(symbol)];
    }
    return counts;
}

// Takes the counts by value, so each word starts with the full set. With n, o, o at hand, "noon"
// uses the n and both o, then finds no n left. Letters of the word must be in the coding, as the
// symbol is an index.
bool CanForm(std::string_view word, LetterCounts left) {
    return std::ranges::all_of(
        word, [&left](char letter) { return left[static_cast<std::size_t>(SharpDawg::SymbolOf(letter))]-- > 0; });
}

std::string PathOf(const std::string& home, std::string_view name) { return Text(home, "/assets/dictionaries/", name); }

std::shared_ptr<const SharpDawg> ReadGraph(const std::string& path) {
    const std::optional<std::string> bytes = Files::Read(path);
    std::string reason = "no such file";
    std::shared_ptr<const SharpDawg> graph;
    if (bytes) graph = SharpDawg::Read({reinterpret_cast<const std::uint8_t*>(bytes->data()), bytes->size()}, reason);
    if (!graph) Log::Error("No dictionary in ", path, ": ", reason);
    return graph;
}

}  // namespace

// ---- words that people know

KnownWords::KnownWords(std::string_view list) {
    while (!list.empty()) {
        const std::string_view word = list.substr(0, list.find('\n'));
        // A line with any other character, even a carriage return, is skipped whole. The order
        // within a length stays that of the list, best known first.
        const bool isSpelled = std::ranges::all_of(word, [](char letter) { return SharpDawg::SymbolOf(letter) >= 0; });
        if (isSpelled && word.size() < byLength.size()) byLength[word.size()].emplace_back(word);
        list.remove_prefix(std::min(word.size() + 1, list.size()));
    }
}

std::vector<std::string> KnownWords::Find(std::string_view letters, int length) const {
    const LetterCounts counts = Count(letters);
    std::vector<std::string> found;
    // length is an index here and has to lie between 0 and longestPossibleLength.
    std::ranges::copy_if(byLength[static_cast<std::size_t>(length)], std::back_inserter(found),
                         [&counts](const std::string& word) { return CanForm(word, counts); });
    return found;
}

// ---- all words

LanguageWords LanguageWords::Read(const std::string& home, std::string_view language) {
    return Read(home, language, ReadGraph(PathOf(home, Text(language, "/dawg"))));
}

LanguageWords LanguageWords::Read(const std::string& home, std::string_view language,
                                  std::shared_ptr<const SharpDawg> dictionary) {
    const auto known = Files::Read(PathOf(home, Text("KnownWords/", language, ".txt")));
    return {.dictionary = std::move(dictionary),
            .rude = ReadGraph(PathOf(home, Text("RudeWords/", language, "/dawg"))),
            .known = KnownWords(known ? std::string_view(*known) : std::string_view())};
}

// A newer dictionary may have dropped some.
std::vector<std::string> LanguageWords::FindKnown(std::string_view letters, int length) const {
    std::vector<std::string> found = known.Find(letters, length);
    std::erase_if(found, [this](const std::string& word) { return !IsValid(word); });
    return found;
}

std::vector<std::string> LanguageWords::FindLongest(std::string_view letters, int minimum, int maximum,
                                                    std::string_view alphabet) const {
    if (!dictionary) return {};
    // The first length with a known word wins, even if the dictionary holds a longer one: a known
    // word of 5 letters hides less known ones of 7.
    for (int length = std::min(maximum, SharpDawg::longestPossibleLength); length >= minimum; --length) {
        if (std::vector<std::string> found = FindKnown(letters, length); !found.empty()) return found;
    }
    return dictionary->GetLongestWordsWithLetters(letters, minimum, maximum, alphabet, rude.get());
}

std::string LanguageWords::FindThreeLetterWord(std::string_view letters) const {
    constexpr size_t symbols = SharpDawg::symbolCount;
    if (const std::vector<std::string> found = FindKnown(letters, 3); !found.empty()) return found.front();
    std::bitset<symbols * symbols * symbols> tried;  // a full board repeats most of its letters
    for (size_t i = 0; i < letters.size(); ++i) {
        for (size_t j = 0; j < letters.size(); ++j) {
            for (size_t k = 0; k < letters.size(); ++k) {
                // i, j and k are positions, so a letter can repeat in a word only if it is there
                // twice.
                if (i == j || i == k || j == k) continue;
                const char word[] = {letters[i], letters[j], letters[k]};
                const int symbolsOfWord[] = {SharpDawg::SymbolOf(word[0]), SharpDawg::SymbolOf(word[1]),
                                             SharpDawg::SymbolOf(word[2])};
                if (symbolsOfWord[0] < 0 || symbolsOfWord[1] < 0 || symbolsOfWord[2] < 0) continue;
                // Reads the three symbols as digits in base symbols, which gives every triple its
                // own bit.
                const size_t index = (symbolsOfWord[0] * symbols + symbolsOfWord[1]) * symbols + symbolsOfWord[2];
                if (tried[index]) continue;
                tried[index] = true;
                // word has no closing zero, so its length goes along.
                if (IsValid({word, 3})) return {word, 3};
            }
        }
    }
    return {};
}
