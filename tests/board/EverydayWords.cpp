/*
 * Holds the shipped dictionaries of every supported language against everyday texts and against
 * chance, and checks how a written word becomes the coding in which the dictionaries are asked.
 * BuiltIn loads a word graph through ReadFile; the first test cuts a text into words with IsLetter
 * and passes each through FoldWord before it asks the graph. Paths are relative, so the tests must
 * run from the directory that holds assets and tests.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <iterator>

#include "board/words/SharpDawg.h"
#include "core/GameConstants.h"
#include "engine/base/Text.h"
#include "engine/base/Utf8.h"
#include "levels/LetterFolding.h"
#include "levels/Letters.h"

namespace {

std::string ReadFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

std::shared_ptr<const SharpDawg> BuiltIn(const std::string& name) {
    const std::string bytes = ReadFile("assets/dictionaries/" + name + "/dawg");
    std::string reason;
    auto graph = SharpDawg::Read({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()}, reason);
    EXPECT_TRUE(graph) << name << ": " << reason;
    return graph;
}

// The Arabic range includes the vowel marks up to 0x652; without them a vowelled word would be cut
// apart at each mark. An apostrophe is no letter, so "l'eau" yields "l" and "eau".
bool IsLetter(char32_t c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= 0xC0 && c < 0x250) || (c >= 0x621 && c <= 0x652);
}

// Whoever spells a word of everyday life must not hear a "no".
TEST(Dictionaries, KnowTheWordsOfEverydayLifeAndFindNothingRudeInThem) {
    for (const std::string_view language : GameConstants::SUPPORTED_LANGUAGES) {
        const auto graph = BuiltIn(std::string(language));
        const auto rude = BuiltIn(Text("RudeWords/", language));
        const std::u32string text = DecodeUtf8(ReadFile("tests/board/everyday/" + std::string(language) + ".txt"));
        int count = 0;
        int known = 0;
        for (auto begin = text.begin(); begin != text.end();) {
            begin = std::find_if(begin, text.end(), IsLetter);
            const auto end = std::find_if_not(begin, text.end(), IsLetter);
            const std::string word = FoldWord(std::u32string(begin, end), language);
            begin = end;
            // Drops short words, those that fold to nothing and the empty rest after the last
            // letter.
            if (word.size() < 3) continue;
            ++count;
            known += graph->ContainsWord(word);
            EXPECT_FALSE(rude->ContainsWord(word)) << language << " " << word;
        }
        EXPECT_GT(count, 100) << language;
        EXPECT_GE(known, count * 97 / 100) << language;
    }
}

// A player who can't tell a word from noise stops caring: few of the shortest strings may pass.
TEST(Dictionaries, RefuseNearlyAllRandomLetters) {
    constexpr std::size_t lengths[] = {3, 4};
    constexpr double highestShare[] = {0.12, 0.026};
    for (const std::string_view language : GameConstants::SUPPORTED_LANGUAGES) {
        const std::vector<std::string> words = BuiltIn(std::string(language))->AllWords();
        const auto letters = static_cast<double>(Letters::Of(language).Alphabet().size());
        for (int i = 0; i < 2; ++i) {
            const auto count = std::ranges::count(words, lengths[i], &std::string::size);
            // With 26 letters there are 17576 strings of three, so at most 2109 may be words, and
            // 456976 of four, so at most 11881.
            EXPECT_LT(static_cast<double>(count), highestShare[i] * std::pow(letters, lengths[i])) << language;
        }
    }
}

// An accent is dropped or, where the language counts the letter as its own, the letter becomes
// '!'. A word with a sign outside the alphabet folds to an empty string.
TEST(FoldWord, BringsWrittenWordsIntoTheLetterCoding) {
    const struct {
        const char32_t* written;
        const char* language;
        const char* folded;
    } cases[] = {
        {U"Été", "French", "ete"},        {U"cœur", "French", "coeur"}, {U"Mädchen", "German", "m!dchen"},
        {U"Straße", "German", "strasse"}, {U"niño", "Spanish", "ni!o"}, {U"coração", "Portuguese", "cora!ao"},
        {U"più", "Italian", "piu"},       {U"jazz", "Italian", ""},     {U"l'eau", "French", ""},
        {U"أَحْمَر", "Arabic", "aegl"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(FoldWord(c.written, c.language), c.folded);
    }
}

}  // namespace
