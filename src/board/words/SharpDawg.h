// The words of a language as a graph in which words share their beginnings and their endings.
// A graph never changes once it is read, so any thread may ask it.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class SharpDawg {
  public:
    static constexpr int symbolCount = 33;
    static constexpr int longestPossibleLength = 15;
    static int SymbolOf(char letter);  // -1 for what is no letter
    static char LetterOf(int symbol);

    // Refuses a damaged file whole: none, and `reason` says why.
    static std::shared_ptr<const SharpDawg> Read(std::span<const std::uint8_t> file, std::string& reason);

    bool ContainsWord(std::string_view word) const;

    // The longest words that the letters form, each letter used once, in the order of `alphabet`.
    // Words that `blackList` holds don't count. Empty where none has at least `minimum` letters.
    std::vector<std::string> GetLongestWordsWithLetters(std::string_view letters, int minimum, int maximum,
                                                        std::string_view alphabet,
                                                        const SharpDawg* blackList = nullptr) const;

    std::vector<std::string> AllWords() const;
    std::size_t BytesUsed() const;

  private:
    static constexpr std::uint64_t fullWordBit = std::uint64_t{1} << symbolCount;
    static constexpr int none = -1;

    struct Search;

    bool IsWordEnd(std::size_t node) const { return masks[node] == 0 || (masks[node] & fullWordBit); }
    int Child(int node, int symbol) const;
    int FirstNode(int symbol) const;
    void CheckAndMeasure();
    void Walk(Search& search, std::size_t node) const;
    void Try(Search& search, std::uint64_t letter, std::size_t child) const;
    std::span<const std::uint32_t> ChildrenOf(std::size_t node) const;

    std::vector<std::uint64_t> masks;         // which letters follow, and whether a word ends here
    std::vector<std::uint32_t> firstChild;    // of each node, in `children`
    std::vector<std::uint32_t> children;      // in the order of their symbols
    std::vector<std::uint16_t> lengthsBelow;  // bit n: a word ends n letters further on
};
