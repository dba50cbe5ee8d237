#include "board/BuiltInWords.h"

#include <bitset>

#include "board/words/SharpDawg.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/storage/Files.h"

namespace {

std::shared_ptr<const SharpDawg> ReadGraph(const std::string& home, std::string_view name) {
    const std::string path = Text(home, "/assets/dictionaries/", name, "/dawg");
    const std::optional<std::string> bytes = Files::Read(path);
    std::string reason = "no such file";
    std::shared_ptr<const SharpDawg> graph;
    if (bytes) graph = SharpDawg::Read({reinterpret_cast<const std::uint8_t*>(bytes->data()), bytes->size()}, reason);
    if (!graph) Log::Error("No dictionary in ", path, ": ", reason);
    return graph;
}

}  // namespace

BuiltInWords::BuiltInWords(const std::string& home, std::string_view language)
    : words(ReadGraph(home, language)),
      rudeWords(ReadGraph(home, language == "Arabic" ? "RudeWordsArabic" : "RudeWords")) {}

bool BuiltInWords::IsWordValid(std::string_view word) const {
    return words && rudeWords && words->ContainsWord(word) && !rudeWords->ContainsWord(word);
}

std::string BuiltInWords::Get3LetterWordThatCanBeFormedWith(std::string_view letters) const {
    return words ? FindThreeLetterWord(*words, letters) : std::string();
}

std::string FindThreeLetterWord(const SharpDawg& words, std::string_view letters) {
    constexpr size_t symbols = SharpDawg::symbolCount;
    std::bitset<symbols * symbols * symbols> tried;  // a full board repeats most of its letters
    for (size_t i = 0; i < letters.size(); ++i) {
        for (size_t j = 0; j < letters.size(); ++j) {
            for (size_t k = 0; k < letters.size(); ++k) {
                if (i == j || i == k || j == k) continue;
                const char word[] = {letters[i], letters[j], letters[k]};
                const int symbolsOfWord[] = {SharpDawg::SymbolOf(word[0]), SharpDawg::SymbolOf(word[1]),
                                             SharpDawg::SymbolOf(word[2])};
                if (symbolsOfWord[0] < 0 || symbolsOfWord[1] < 0 || symbolsOfWord[2] < 0) continue;
                const size_t index = (symbolsOfWord[0] * symbols + symbolsOfWord[1]) * symbols + symbolsOfWord[2];
                if (tried[index]) continue;
                tried[index] = true;
                if (words.ContainsWord({word, 3})) return {word, 3};
            }
        }
    }
    return {};
}
