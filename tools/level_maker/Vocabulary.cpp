/*
 * Reads the list of known words for a language and finds those that a set of letters can form.
 * Each pair of language and skill is read once and kept for the rest of the run. Beside each word
 * stands a mask of its letters, which lets a search drop most misfits before it counts letters.
 * Words and masks share their index, so neither list may be changed alone.
 */
#include "Vocabulary.h"

#include <algorithm>
#include <array>
#include <map>
#include <set>
#include <sstream>
#include <stdexcept>

#include "Player.h"
#include "board/BuiltInWords.h"
#include "board/ScoreTable.h"
#include "board/words/SharpDawg.h"
#include "engine/base/Text.h"
#include "engine/base/Utf8.h"
#include "engine/run/Application.h"
#include "engine/storage/Files.h"
#include "levels/LetterFolding.h"
#include "levels/Letters.h"

namespace {

constexpr size_t shortest = 3;
constexpr size_t longest = 9;
constexpr int knownToCasualPlayers = 8000;  // of ten thousand

using Counts = std::array<int, 256>;

// Multiplies the chances of drawing the letters in this order without putting any back. With two E
// in a bag of 100, a word with two E gets 2/100 * 1/99 for them; with only one E the second factor
// is 0, and ReadWords drops the word.
double ChanceOf(std::string_view word, const Counts& bag, int bagSize) {
    double chance = 1;
    for (size_t i = 0; i < word.size(); ++i) {
        const auto alreadyUsed = std::ranges::count(word.substr(0, i), word[i]);
        chance *= static_cast<double>(bag[static_cast<unsigned char>(word[i])] - alreadyUsed) /
                  (bagSize - static_cast<double>(i));
    }
    return std::max(chance, 0.0);
}

std::vector<Vocabulary::Word> ReadWords(std::string_view language, Skill skill) {
    const auto file = Files::Read(Text(Application::FindHome(), "/tools/level_maker/known/", language, ".txt"));
    if (!file) throw std::runtime_error(Text("nobody knows a word of ", language));
    Counts bag{};
    const std::string bagLetters = Letters::Of(language).Bag();
    for (char letter : bagLetters) ++bag[static_cast<unsigned char>(letter)];

    std::vector<Vocabulary::Word> words;
    std::set<std::string> seen;
    std::istringstream lines(*file);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        // Counts lines and not accepted words, so lines that are rejected below use up the limit
        // as well.
        if (++number > knownToCasualPlayers && skill == Skill::Casual) break;
        Vocabulary::Word word{FoldWord(DecodeUtf8(line), language)};
        // Folding can make two lines alike; the first one stays. Length is measured after folding.
        if (word.text.size() < shortest || word.text.size() > longest || !seen.insert(word.text).second) continue;
        if (!Dictionary(language).IsWordValid(word.text)) continue;
        word.use = ChanceOf(word.text, bag, static_cast<int>(bagLetters.size()));
        word.score = ScoreTable::GetScoreForWord(word.text, Letters::Of(language));
        if (word.use > 0) words.push_back(std::move(word));
    }
    return words;
}

std::uint64_t SignsOf(std::string_view letters) {
    std::uint64_t signs = 0;
    for (char letter : letters) signs |= std::uint64_t{1} << SharpDawg::SymbolOf(letter);
    return signs;
}

// Counts how often a letter has come up so far: "noon" needs two n and two o, and fails at the
// last n if there is one.
bool CanForm(std::string_view word, const Counts& letters) {
    for (size_t i = 0; i < word.size(); ++i) {
        const int needed = static_cast<int>(std::count(word.begin(), word.begin() + static_cast<long>(i), word[i])) + 1;
        if (letters[static_cast<unsigned char>(word[i])] < needed) return false;
    }
    return true;
}

}  // namespace

const Vocabulary& Vocabulary::Of(std::string_view language, Skill skill) {
    static std::map<std::pair<std::string, Skill>, Vocabulary> shelf;
    // Entries of a map stay in place when others are added, so references handed out earlier
    // remain valid.
    const auto [found, isNew] = shelf.try_emplace({std::string(language), skill});
    if (isNew) {
        found->second.words = ReadWords(language, skill);
        for (const Word& word : found->second.words) found->second.letters.push_back(SignsOf(word.text));
    }
    return found->second;
}

// Adds to what found already holds and does not clear it. The pointers lead into this vocabulary's
// own words.
void Vocabulary::FindWords(std::string_view available, std::vector<const Word*>& found) const {
    Counts counts{};
    for (char letter : available) ++counts[static_cast<unsigned char>(letter)];
    const std::uint64_t missing = ~SignsOf(available);
    for (size_t i = 0; i < words.size(); ++i) {
        // The mask can't see repeated letters, so words that pass it still have to be counted.
        if ((letters[i] & missing) == 0 && CanForm(words[i].text, counts)) found.push_back(&words[i]);
    }
}
