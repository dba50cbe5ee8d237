/*
 * Measures how useful the word lists are in play and prints one row of figures per language. The
 * figures weigh reach against noise: the share of commonly used words that are known, against
 * numerals and random strings that pass as words. For the last column, sample boards are drawn
 * from the language's letter bag and searched for their longest words. Words are compared in the
 * folded letter coding, so outside lists are folded on reading.
 */
#include "Figures.h"

#include <algorithm>
#include <cmath>
#include <iomanip>
#include <iostream>
#include <random>
#include <regex>
#include <set>
#include <sstream>

#include "board/LetterSelection.h"
#include "board/words/LanguageWords.h"
#include "core/GameConstants.h"
#include "engine/base/Text.h"
#include "engine/base/Utf8.h"
#include "engine/storage/Files.h"
#include "levels/LetterFolding.h"
#include "levels/Letters.h"

namespace {

// A file that can't be read counts as an empty list. A capital from A to Z marks a name, except in
// German, where nouns have one too.
std::set<std::string> ReadWords(const std::string& path, std::string_view language) {
    std::istringstream file(Files::Read(path).value_or(""));
    std::set<std::string> words;
    for (std::string word; file >> word;) {
        const bool isName = word[0] >= 'A' && word[0] <= 'Z' && language != "German";
        if (!isName) words.insert(FoldWord(DecodeUtf8(word), language));
    }
    return words;
}

// The most used words of the language, as far as a player can spell them: not the names and foreign words among them.
double ShareOfUsedWords(const std::string& home, std::string_view language, const LanguageWords& words) {
    std::set<std::string> used = ReadWords(Text(home, "/tools/level_maker/known/", language, ".txt"), language);
    const auto foreign = ReadWords(Text(home, "/tools/dictionary/words/", language, "-foreign.txt"), language);
    // Words that the game refuses on purpose, or that are too short or too long to play, would
    // otherwise count as gaps.
    std::erase_if(used, [&](const std::string& word) {
        return word.size() < 3 || word.size() > LetterSelection::MAX_WORD_LENGTH || words.IsRude(word) ||
               foreign.contains(word);
    });
    const auto known = std::ranges::count_if(used, [&](const std::string& word) { return words.IsValid(word); });
    return used.empty() ? 0 : 100 * static_cast<double>(known) / static_cast<double>(used.size());
}

// Counts words that are Roman numerals from end to end, such as "xiv". The three exceptions fit
// the pattern too, "mix" as 1009 and "dix" as 509, but are words in their own right.
std::ptrdiff_t CountNumerals(std::string_view language, const std::vector<std::string>& all) {
    if (language == "Arabic") return 0;
    const std::regex numeral("m{0,4}(cm|cd|d?c{0,3})(xc|xl|l?x{0,3})(ix|iv|v?i{0,3})");
    const std::string_view words[] = {"mix", "dix", "mmm"};
    return std::ranges::count_if(all, [&](const std::string& word) {
        return std::regex_match(word, numeral) && !std::ranges::count(words, word);
    });
}

// Of all strings of this length.
double ShareAccepted(std::string_view language, const std::vector<std::string>& all, std::size_t length) {
    // With 26 letters there are 17576 strings of three, so 1000 words of that length give 5.7
    // percent.
    const auto letters = static_cast<double>(Letters::Of(language).Alphabet().size());
    const auto count = static_cast<double>(std::ranges::count(all, length, &std::string::size));
    return 100 * count / std::pow(letters, length);
}

}  // namespace

// May return fewer than count, because a draw without any word adds nothing.
std::vector<std::string> SampleHints(const std::string& home, std::string_view language, int count) {
    constexpr std::size_t lettersOnBoard = 14;
    constexpr int longestSearched = 12;
    const LanguageWords words = LanguageWords::Read(home, language);
    const Letters& letters = Letters::Of(language);
    std::string bag = letters.Bag();
    // The fixed seed makes the draws repeat from run to run, so figures can be compared after a
    // dictionary changes.
    std::minstd_rand random(1);
    std::vector<std::string> hints;
    for (int i = 0; i < count; ++i) {
        std::ranges::shuffle(bag, random);
        // The front of the shuffled bag plays the part of the letters on a board.
        const auto found = words.FindLongest(bag.substr(0, lettersOnBoard), 3, longestSearched, letters.Alphabet());
        if (!found.empty()) hints.push_back(letters.GetWordWithProperCharacters(found.front()));
    }
    return hints;
}

void PrintFigures(const std::string& home) {
    std::cout << std::fixed << std::setprecision(1)
              << "language    words    used words known  numerals  three letters at random  four  a hint's letters\n";
    for (const std::string_view language : GameConstants::SUPPORTED_LANGUAGES) {
        const LanguageWords words = LanguageWords::Read(home, language);
        // A language without a dictionary gets no row.
        if (!words.dictionary) continue;
        std::vector<std::string> all = words.dictionary->AllWords();
        // Rude words go first, so that no later count of this list includes them.
        std::erase_if(all, [&words](const std::string& word) { return words.IsRude(word); });
        double letters = 0;
        const std::vector<std::string> hints = SampleHints(home, language, 300);
        // Decoded first, so that characters are counted and not bytes.
        for (const std::string& hint : hints) letters += static_cast<double>(DecodeUtf8(hint).size());
        std::cout << std::left << std::setw(11) << language << std::right << std::setw(8) << all.size() << std::setw(17)
                  << ShareOfUsedWords(home, language, words) << " %" << std::setw(10) << CountNumerals(language, all)
                  << std::setw(23) << ShareAccepted(language, all, 3) << " %" << std::setw(4)
                  << ShareAccepted(language, all, 4) << " %" << std::setw(16)
                  << letters / static_cast<double>(std::max<std::size_t>(hints.size(), 1)) << '\n';
    }
}
