#include "Vocabulary.h"

#include <algorithm>
#include <array>
#include <map>
#include <random>
#include <stdexcept>

#include "board/words/SharpDawg.h"
#include "engine/base/Text.h"
#include "engine/run/Application.h"
#include "engine/storage/Files.h"
#include "levels/Letters.h"

namespace {

using Word = Vocabulary::Word;

constexpr size_t shortest = 3;
constexpr size_t lengths = 4;
using ByLength = std::array<std::vector<Word>, lengths>;

// What players of English know of its words of three, four, five and six letters.
constexpr std::array<std::array<double, lengths>, 2> shareKnown = {{{0.5, 0.22, 0.07, 0.02}, {0.9, 0.7, 0.4, 0.2}}};

double ChanceOf(std::string_view word, const std::array<int, 256>& bag, int bagSize) {
    double chance = 1;
    for (size_t i = 0; i < word.size(); ++i) {
        const auto alreadyUsed = std::ranges::count(word.substr(0, i), word[i]);
        chance *= static_cast<double>(bag[static_cast<unsigned char>(word[i])] - alreadyUsed) /
                  (bagSize - static_cast<double>(i));
    }
    return std::max(chance, 0.0);
}

// In random order, the same on every machine.
ByLength ReadWords(std::string_view language) {
    const auto file = Files::Read(Text(Application::FindHome(), "/assets/dictionaries/", language, "/dawg"));
    std::string reason = "no such file";
    std::shared_ptr<const SharpDawg> dictionary;
    if (file) dictionary = SharpDawg::Read({reinterpret_cast<const std::uint8_t*>(file->data()), file->size()}, reason);
    if (!dictionary) throw std::runtime_error(Text("no dictionary of ", language, ": ", reason));

    std::array<int, 256> bag{};
    const std::string bagLetters = Letters::Of(language).Bag();
    for (char letter : bagLetters) ++bag[static_cast<unsigned char>(letter)];

    ByLength words;
    for (std::string& text : dictionary->AllWords()) {
        if (text.size() < shortest || text.size() >= shortest + lengths) continue;
        Word word{std::move(text)};
        word.use = ChanceOf(word.text, bag, static_cast<int>(bagLetters.size()));
        for (char letter : word.text) word.letters |= std::uint64_t{1} << SharpDawg::SymbolOf(letter);
        if (word.use > 0) words[word.text.size() - shortest].push_back(std::move(word));
    }
    std::mt19937 random(1);
    for (std::vector<Word>& sameLength : words) {
        for (size_t i = sameLength.size(); i > 1; --i) std::swap(sameLength[i - 1], sameLength[random() % i]);
    }
    return words;
}

bool CanForm(std::string_view word, std::array<int, 256> letters) {
    return std::ranges::all_of(word, [&](char letter) { return --letters[static_cast<unsigned char>(letter)] >= 0; });
}

double UseOf(const std::vector<Word>& words) {
    double sum = 0;
    for (const Word& word : words) sum += word.use;
    return sum;
}

}  // namespace

class VocabularyShelf {
  public:
    const std::array<Vocabulary, 2>& Of(std::string_view language) {
        auto found = vocabularies.find(language);
        if (found == vocabularies.end()) found = vocabularies.emplace(language, Make(language)).first;
        return found->second;
    }

  private:
    std::array<Vocabulary, 2> Make(std::string_view language) {
        const ByLength all = ReadWords(language);
        std::array<Vocabulary, 2> made;
        for (size_t i = 0; i < lengths; ++i) {
            if (language == "English") useOfEnglish[i] = UseOf(all[i]);
            for (size_t skill = 0; skill < made.size(); ++skill) {
                double wanted = shareKnown[skill][i] * useOfEnglish[i];
                for (const Word& word : all[i]) {
                    if (wanted <= 0) break;
                    wanted -= word.use;
                    made[skill].words.push_back(word);
                }
            }
        }
        return made;
    }

    std::map<std::string, std::array<Vocabulary, 2>, std::less<>> vocabularies;
    std::array<double, lengths> useOfEnglish{};
};

const Vocabulary& Vocabulary::Of(std::string_view language, Skill skill) {
    static VocabularyShelf shelf;
    shelf.Of("English");  // the measure of all others
    return shelf.Of(language)[static_cast<size_t>(skill)];
}

std::vector<std::string_view> Vocabulary::FindWords(std::string_view letters) const {
    std::array<int, 256> counts{};
    std::uint64_t signs = 0;
    for (char letter : letters) {
        ++counts[static_cast<unsigned char>(letter)];
        signs |= std::uint64_t{1} << SharpDawg::SymbolOf(letter);
    }
    std::vector<std::string_view> found;
    for (const Word& word : words) {
        if ((word.letters & ~signs) == 0 && CanForm(word.text, counts)) found.push_back(word.text);
    }
    return found;
}
