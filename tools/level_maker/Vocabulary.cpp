#include "Vocabulary.h"

#include <array>
#include <fstream>
#include <iterator>
#include <map>
#include <random>
#include <stdexcept>

#include "engine/base/Text.h"

namespace {

constexpr size_t shortest = 3;
constexpr size_t longest = 6;
constexpr size_t knownWords = 5000;

bool CanForm(std::string_view word, std::array<int, 256> letters) {
    for (char letter : word) {
        if (--letters[static_cast<unsigned char>(letter)] < 0) return false;
    }
    return true;
}

std::array<int, 256> Count(std::string_view letters) {
    std::array<int, 256> counts{};
    for (char letter : letters) ++counts[static_cast<unsigned char>(letter)];
    return counts;
}

}  // namespace

const Vocabulary& Vocabulary::Of(std::string_view language) {
    static std::map<std::string, Vocabulary, std::less<>> vocabularies;
    auto found = vocabularies.find(language);
    if (found == vocabularies.end()) found = vocabularies.emplace(language, Vocabulary(language)).first;
    return found->second;
}

Vocabulary::Vocabulary(std::string_view language) {
    std::ifstream file(Text("assets/dictionaries/", language, "/dawg"), std::ios::binary);
    const std::vector<uint8_t> bytes{std::istreambuf_iterator<char>(file), {}};
    std::string reason;
    dictionary = SharpDawg::Read(bytes, reason);
    if (!dictionary) throw std::runtime_error(Text("no dictionary of ", language, ": ", reason));

    std::vector<std::string> candidates;
    for (std::string& word : dictionary->AllWords()) {
        if (word.size() >= shortest && word.size() <= longest) candidates.push_back(std::move(word));
    }
    std::mt19937 random(1);
    for (size_t i = 0; i < knownWords && !candidates.empty(); ++i) {
        std::swap(candidates[random() % candidates.size()], candidates.back());
        known.push_back(std::move(candidates.back()));
        candidates.pop_back();
    }
}

std::string Vocabulary::Get3LetterWordThatCanBeFormedWith(std::string_view letters) const {
    const auto counts = Count(letters);
    for (const std::string& word : known) {
        if (word.size() == 3 && CanForm(word, counts)) return word;
    }
    return {};
}

std::vector<std::string_view> Vocabulary::FindWords(std::string_view letters) const {
    const auto counts = Count(letters);
    std::vector<std::string_view> words;
    for (const std::string& word : known) {
        if (CanForm(word, counts)) words.push_back(word);
    }
    return words;
}
