/*
 * Writes word lists with BuildDawgFile, reads them back with SharpDawg::Read and checks lookups,
 * listing and the search for words from given letters.
 */
#include "board/words/SharpDawg.h"

#include <gtest/gtest.h>

#include "board/words/DawgBuilder.h"

namespace {

using Words = std::vector<std::string>;

std::shared_ptr<const SharpDawg> GraphOf(const Words& words) {
    std::string reason;
    auto graph = SharpDawg::Read(BuildDawgFile(words), reason);
    // An ASSERT would need a function that returns void, so the reason is reported by an EXPECT.
    EXPECT_TRUE(graph) << reason;
    return graph;
}

constexpr std::string_view alphabet = "abcdefghijklmnopqrstuvwxyz";

TEST(SharpDawg, HoldsItsWordsAndNoOthers) {
    const auto graph = GraphOf({"cat", "cats", "car", "w$rd", "&nd"});
    for (const char* word : {"cat", "cats", "car", "w$rd", "&nd"}) EXPECT_TRUE(graph->ContainsWord(word)) << word;
    for (const char* word : {"", "ca", "cart", "c", "a", "Cat", "ca t", "catss", "é"})
        EXPECT_FALSE(graph->ContainsWord(word)) << word;
    // The listing puts '&' after the letters, unlike the order of character codes.
    EXPECT_EQ(graph->AllWords(), (Words{"car", "cat", "cats", "w$rd", "&nd"}));
}

TEST(SharpDawg, FindsTheLongestWordsThatTheLettersForm) {
    const auto graph = GraphOf({"cat", "cats", "car", "sass", "scat"});
    const auto rude = GraphOf({"cats", "scat"});
    const struct {
        const char* letters;
        int minimum, maximum;
        const SharpDawg* blackList;
        Words found;
    } cases[] = {
        {"catsr", 3, 12, nullptr, {"cats", "scat"}}, {"catsr", 5, 12, nullptr, {}},
        {"catr", 3, 12, nullptr, {"car", "cat"}},    {"catsr", 3, 12, rude.get(), {"car", "cat"}},
        {"catsr", 3, 3, nullptr, {"car", "cat"}},    {"sas", 3, 12, nullptr, {}},
        {"sasxs", 3, 12, nullptr, {"sass"}},
    };
    // Only words of the greatest length that can be formed are returned: "catsr" gives the words
    // of four letters and leaves out "car". If the black list bars those, the next shorter length
    // is taken. Each letter serves once, so "sass" needs three s, while a spare x does no harm.
    for (const auto& c : cases) {
        EXPECT_EQ(graph->GetLongestWordsWithLetters(c.letters, c.minimum, c.maximum, alphabet, c.blackList), c.found)
            << c.letters;
    }
    // With t before r in the alphabet, "cat" comes before "car".
    EXPECT_EQ(graph->GetLongestWordsWithLetters("catr", 3, 12, "trca"), (Words{"cat", "car"}))
        << "in the alphabet's order";
}

TEST(SharpDawg, IsBuiltFromWordsInTheLetterCodingOnly) {
    EXPECT_THROW(BuildDawgFile({"two words"}), std::invalid_argument);
}

}  // namespace
