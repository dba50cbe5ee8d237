/*
 * Turns a word list into the bytes of a dictionary graph. BuildDawgFile checks, sorts and
 * deduplicates the words, Builder::Add then splits them letter by letter into nodes, and File
 * writes the nodes out. Add finishes the children of a node before the node itself, so like
 * endings already carry the same numbers when Share compares them. The root keeps number 0 and is
 * never shared.
 */
#include "board/words/DawgBuilder.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "board/words/SharpDawg.h"
#include "levels/CompressedBlock.h"

namespace {

constexpr std::uint64_t wordEnd = std::uint64_t{1} << SharpDawg::symbolCount;

// Endings that are alike become one node.
class Builder {
  public:
    // Words from `begin` to `end` share their first `depth` letters; they are sorted by symbols.
    std::uint32_t Add(const std::vector<std::string>& words, std::size_t begin, std::size_t end, std::size_t depth) {
        Node node;
        // The word that ends here is the first of its range, as a shorter word sorts before those
        // it begins.
        if (begin < end && words[begin].size() == depth) {
            node.mask |= wordEnd;
            ++begin;
        }
        while (begin < end) {
            const char letter = words[begin][depth];
            std::size_t next = begin;
            while (next < end && words[next][depth] == letter) ++next;
            node.mask |= std::uint64_t{1} << SharpDawg::SymbolOf(letter);
            node.children.push_back(Add(words, begin, next, depth + 1));
            begin = next;
        }
        return depth == 0 ? SetRoot(std::move(node)) : Share(std::move(node));
    }

    std::vector<std::uint8_t> File() const {
        std::vector<std::uint8_t> masks;
        std::vector<std::uint8_t> lists;
        for (const Node& node : nodes) {
            // Masks and child lists go into separate blocks: 8 bytes a node in one, a 4-byte count
            // and 4 bytes a child in the other.
            Put(masks, node.mask, 8);
            Put(lists, node.children.size(), 4);
            for (const std::uint32_t child : node.children) Put(lists, child, 4);
        }
        std::vector<std::uint8_t> file;
        Put(file, nodes.size(), 4);
        for (const auto& bytes : {masks, lists}) {
            const std::vector<std::uint8_t> block = CompressedBlock::Store(bytes);
            Put(file, block.size(), 4);
            file.insert(file.end(), block.begin(), block.end());
        }
        return file;
    }

  private:
    struct Node {
        std::uint64_t mask = 0;
        std::vector<std::uint32_t> children = {};
        auto operator<=>(const Node&) const = default;
    };

    std::uint32_t Share(Node node) {
        const auto [place, isNew] = known.emplace(std::move(node), static_cast<std::uint32_t>(nodes.size()));
        if (isNew) nodes.push_back(place->first);
        return place->second;
    }

    // The first letter is looked up by its symbol: those that begin no word get an empty node.
    std::uint32_t SetRoot(Node node) {
        std::vector<std::uint32_t> children;
        std::size_t next = 0;
        // If words begin only with symbols 1 and 3, the root still gets four children, 0 and 2
        // being the shared empty node. A reader can then use the first symbol as an index.
        for (int symbol = 0; next < node.children.size(); ++symbol) {
            const std::uint64_t bit = std::uint64_t{1} << symbol;
            children.push_back(node.mask & bit ? node.children[next++] : Share({}));
            node.mask |= bit;
        }
        nodes[0] = {node.mask, std::move(children)};
        return 0;
    }

    static void Put(std::vector<std::uint8_t>& out, std::uint64_t value, int bytes) {
        for (int i = 0; i < bytes; ++i) out.push_back(static_cast<std::uint8_t>(value >> (8 * i)));
    }

    std::vector<Node> nodes = std::vector<Node>(1);  // the root is node 0
    std::map<Node, std::uint32_t> known;
};

// Orders by symbol number, not by character code: '!' comes after 'z' here. Children are stored in
// this order, and SharpDawg finds a child by counting the lower bits in the mask.
bool ComesBefore(const std::string& a, const std::string& b) {
    return std::ranges::lexicographical_compare(a, b, {}, SharpDawg::SymbolOf, SharpDawg::SymbolOf);
}

}  // namespace

std::vector<std::uint8_t> BuildDawgFile(std::vector<std::string> words) {
    for (const std::string& word : words) {
        const bool isSpelled = word.size() >= 3 &&
                               word.size() <= static_cast<std::size_t>(SharpDawg::longestPossibleLength) &&
                               std::ranges::all_of(word, [](char c) { return SharpDawg::SymbolOf(c) >= 0; });
        if (!isSpelled)
            throw std::invalid_argument("\"" + word + "\" is no word of 3 to 15 letters in the letter coding");
    }
    std::ranges::sort(words, ComesBefore);
    // A word left twice would stay in its range past its last letter, where Add has no symbol to
    // take.
    const auto [first, last] = std::ranges::unique(words);
    words.erase(first, last);
    Builder builder;
    builder.Add(words, 0, words.size(), 0);
    return builder.File();
}
