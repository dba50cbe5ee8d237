// A dictionary can come from anywhere: it is refused whole, or every question to it ends.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>

#include "board/words/DawgBuilder.h"
#include "board/words/SharpDawg.h"
#include "tests/Damager.h"

namespace {

Bytes ReadFile(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

TEST(DamagedDictionaries, AreRefusedWithTheirReason) {
    // Each file has one fault, and the reason is compared word for word, so a file refused for
    // some other fault fails the test too.
    const std::pair<const char*, const char*> faults[] = {
        {"billions_of_nodes", "4294967295 nodes are no dictionary"},
        {"child_beyond_the_end", "node 2 has a child that is not there"},
        {"circle", "words go round in a circle"},
        {"copy_from_before_the_beginning", "a copy from before the beginning"},
        {"cut_off", "the file ends too early"},
        {"empty", "the file ends too early"},
        {"fewer_masks_than_nodes", "nodes are missing"},
        {"more_children_than_letters", "node 1 has a wrong number of children"},
        {"no_nodes", "0 nodes are no dictionary"},
        {"root_without_a", "the root leaves letters out"},
        {"unpacks_to_four_gigabytes", "the block is too large"},
        {"web_page", "1836345404 nodes are no dictionary"},
    };
    for (const auto& [name, expected] : faults) {
        const std::filesystem::path path = std::filesystem::path("tests/board/damaged") / name;
        // A missing file would read as no bytes at all, which could pass for a file that ends too
        // early.
        ASSERT_TRUE(std::filesystem::exists(path)) << path;
        std::string reason;
        EXPECT_FALSE(SharpDawg::Read(ReadFile(path), reason)) << name;
        EXPECT_EQ(reason, expected) << name;
    }
}

TEST(DamagedDictionaries, HarmNobody) {
    std::mt19937 random(3);
    std::set<std::string> words;
    // The set drops duplicates, so this goes on until there are 300 different words, and it hands
    // them to the builder sorted. They have 3 to 7 letters from a to e, so that many share their
    // beginnings.
    while (words.size() < 300) {
        std::string word(3 + random() % 5, ' ');
        for (char& letter : word) letter = static_cast<char>('a' + random() % 5);
        words.insert(word);
    }
    const Bytes sound = BuildDawgFile({words.begin(), words.end()});
    int refused = 0;
    DamageManyTimes(3000, [&](Damager& damager) {
        std::string reason;
        // Damage may leave a graph that can still be read. Its answers don't matter, as its words
        // may have changed; the questions only have to come to an end. A refusal must give its
        // reason.
        if (const auto graph = SharpDawg::Read(damager.Damage(sound), reason)) {
            graph->ContainsWord("abcde");
            graph->GetLongestWordsWithLetters("abcdeabcde", 3, 10, "abcdefghijklmnopqrstuvwxyz");
        } else {
            EXPECT_FALSE(reason.empty());
            ++refused;
        }
    });
    // At least a third of the 3000 damaged files has to be refused; otherwise the damage would
    // hardly put the reader's checks to work.
    EXPECT_GT(refused, 1000);
}

}  // namespace
