/*
 * Holds a dictionary as a graph of shared nodes and answers which words it contains and which
 * longest ones some letters can form. Each node has a mask of its letters and a stretch of the
 * common children array that starts at firstChild, so a child's place follows from the count of
 * lower bits in the mask. Read checks all of this and runs CheckAndMeasure last, and the lookups
 * depend on those checks, as they do none of their own on node numbers. A search keeps its state
 * in a Search object and leaves the graph unchanged.
 */
#include "board/words/SharpDawg.h"

#include <algorithm>
#include <bit>
#include <stdexcept>

#include "engine/base/Text.h"
#include "levels/CompressedBlock.h"

namespace {

using Refusal = CompressedBlock::Damaged;

// A letter's place here is its number in the files, so a new order would make existing
// dictionaries spell other words.
constexpr std::string_view symbols = "abcdefghijklmnopqrstuvwxyz!$#@%^&";
constexpr std::size_t mostNodes = 4'000'000;
constexpr std::size_t mostBytes = std::size_t{128} << 20;

constexpr std::array<std::int8_t, 128> symbolTable = [] {
    std::array<std::int8_t, 128> table{};
    table.fill(-1);
    for (std::size_t i = 0; i < symbols.size(); ++i)
        table[static_cast<std::size_t>(symbols[i])] = static_cast<std::int8_t>(i);
    return table;
}();

// Takes numbers from the front; little-endian, as they were written.
class Reader {
  public:
    explicit Reader(std::span<const std::uint8_t> allBytes) : bytes(allBytes) {}

    template <class Number>
    Number Take() {
        const auto part = Take(sizeof(Number));
        Number value = 0;
        for (std::size_t i = 0; i < sizeof(Number); ++i)
            value |= static_cast<Number>(static_cast<Number>(part[i]) << (8 * i));
        return value;
    }
    std::span<const std::uint8_t> Take(std::size_t count) {
        if (count > bytes.size()) throw Refusal("the file ends too early");
        const auto part = bytes.first(count);
        bytes = bytes.subspan(count);
        return part;
    }
    std::vector<std::uint8_t> TakeBlock() {
        const auto size = Take<std::uint32_t>();
        return size ? CompressedBlock::Unpack(Take(size), mostBytes) : std::vector<std::uint8_t>{};
    }

  private:
    std::span<const std::uint8_t> bytes;
};

}  // namespace

int SharpDawg::SymbolOf(char letter) {
    const auto code = static_cast<unsigned char>(letter);  // phones count a plain char from 0
    return code < symbolTable.size() ? symbolTable[code] : none;
}
char SharpDawg::LetterOf(int symbol) { return symbols[static_cast<std::size_t>(symbol)]; }

std::shared_ptr<const SharpDawg> SharpDawg::Read(std::span<const std::uint8_t> file, std::string& reason) {
    try {
        Reader reader(file);
        const auto count = reader.Take<std::uint32_t>();
        // Tested before the count is used to reserve memory.
        if (count == 0 || count > mostNodes) throw Refusal(Text(count, " nodes are no dictionary"));
        auto graph = std::make_shared<SharpDawg>();

        const std::vector<std::uint8_t> maskBytes = reader.TakeBlock();
        if (maskBytes.size() != count * sizeof(std::uint64_t)) throw Refusal("nodes are missing");
        Reader maskReader(maskBytes);
        graph->masks.reserve(count);
        for (std::uint32_t i = 0; i < count; ++i) graph->masks.push_back(maskReader.Take<std::uint64_t>());

        const std::vector<std::uint8_t> childBytes = reader.TakeBlock();
        Reader childReader(childBytes);
        graph->firstChild.reserve(count);
        // The block holds one count for each node and the rest are children: 5 numbers for 3 nodes
        // leave 2. The minimum keeps a block that is too short from wrapping below zero.
        graph->children.reserve(childBytes.size() / sizeof(std::uint32_t) -
                                std::min<std::size_t>(childBytes.size() / 4, count));
        for (std::uint32_t i = 0; i < count; ++i) {
            const auto childCount = childReader.Take<std::uint32_t>();
            // The lookups work out a child's place from the mask, so a list of another length
            // would lead into the next node's children.
            const int followers = std::popcount(graph->masks[i] & (fullWordBit - 1));
            if (childCount != static_cast<std::uint32_t>(followers))
                throw Refusal(Text("node ", i, " has a wrong number of children"));
            graph->firstChild.push_back(static_cast<std::uint32_t>(graph->children.size()));
            for (std::uint32_t c = 0; c < childCount; ++c) {
                const auto child = childReader.Take<std::uint32_t>();
                if (child >= count) throw Refusal(Text("node ", i, " has a child that is not there"));
                graph->children.push_back(child);
            }
        }
        graph->CheckAndMeasure();
        return graph;
    } catch (const std::exception& error) {
        reason = error.what();
        return nullptr;
    }
}

// Learns where words end below each node, and refuses circles: a search would never end.
void SharpDawg::CheckAndMeasure() {
    const std::uint64_t rootLetters = masks[0] & (fullWordBit - 1);
    // Passes only if the letters fill the lowest bits without a gap, since FirstNode uses the
    // symbol as an index: 0111 & 1000 is 0, but 0101 & 0110 leaves 0100.
    if (rootLetters & (rootLetters + 1)) throw Refusal("the root leaves letters out");
    enum : std::uint8_t { New, Open, Done };
    std::vector<std::uint8_t> state(masks.size(), New);
    lengthsBelow.assign(masks.size(), 0);
    struct Step {
        std::uint32_t node;
        std::uint32_t nextChild;
    };
    // A path in a damaged file can be as long as there are nodes, so it is kept in a vector
    // instead of in recursive calls.
    std::vector<Step> path{{0, 0}};
    state[0] = Open;
    while (!path.empty()) {
        Step& step = path.back();
        const std::span<const std::uint32_t> below = ChildrenOf(step.node);
        if (step.nextChild < below.size()) {
            const std::uint32_t child = below[step.nextChild++];
            // Open means that the child is on the current path. A Done child was reached by
            // another way, which is normal for shared endings, and isn't walked again.
            if (state[child] == Open) throw Refusal("words go round in a circle");
            if (state[child] == New) {
                state[child] = Open;
                // This may move the vector and leave step dangling, so nothing uses step until the
                // loop fetches it anew.
                path.push_back({child, 0});
            }
            continue;
        }
        std::uint16_t& lengths = lengthsBelow[step.node];
        lengths = IsWordEnd(step.node) ? 1 : 0;
        // Bit n says that a word ends n letters further down. The children are done by now; a word
        // end with one child of lengths 01 gives 01 | 10 = 11.
        for (const std::uint32_t child : below) lengths |= static_cast<std::uint16_t>(lengthsBelow[child] << 1);
        state[step.node] = Done;
        path.pop_back();
    }
}

std::span<const std::uint32_t> SharpDawg::ChildrenOf(std::size_t node) const {
    const int count = std::popcount(masks[node] & (fullWordBit - 1));
    return std::span(children).subspan(firstChild[node], static_cast<std::size_t>(count));
}

// The root has a child for every symbol up to its last one.
int SharpDawg::FirstNode(int symbol) const {
    const int count = std::popcount(masks[0] & (fullWordBit - 1));
    return symbol >= 0 && symbol < count ? static_cast<int>(children[static_cast<std::size_t>(symbol)]) : none;
}

int SharpDawg::Child(int node, int symbol) const {
    if (symbol < 0) return none;
    const std::uint64_t mask = masks[static_cast<std::size_t>(node)];
    const std::uint64_t bit = std::uint64_t{1} << symbol;
    if (!(mask & bit)) return none;
    // For a mask with bits 0, 2 and 5, symbol 5 has two lower bits and so the third child.
    const int before = std::popcount(mask & (bit - 1));
    return static_cast<int>(children[firstChild[static_cast<std::size_t>(node)] + static_cast<std::size_t>(before)]);
}

bool SharpDawg::ContainsWord(std::string_view word) const {
    if (word.size() < 2) return false;  // first letters without words have empty nodes, which end nothing
    int node = FirstNode(SymbolOf(word[0]));
    for (std::size_t i = 1; node != none && i < word.size(); ++i) node = Child(node, SymbolOf(word[i]));
    return node != none && IsWordEnd(static_cast<std::size_t>(node));
}

// State of one search. Try changes left, atHand and word on the way down and puts them back, while
// best only rises and found holds words of that length alone.
struct SharpDawg::Search {
    std::array<int, symbolCount> left{};  // letters that are not used yet
    std::uint64_t atHand = 0;             // the symbols of which some are left
    std::size_t best;
    std::size_t longest;
    const SharpDawg* blackList;
    // The alphabet, cut wherever its order is not that of the symbols: a walk through one after the other keeps it.
    std::vector<std::uint64_t> stretches = {};
    std::string word = {};
    std::vector<std::string> found = {};

    // The lengths that can still count, for a word that has `length` letters: as bits of lengthsBelow.
    std::uint32_t Wanted(std::size_t length) const {
        const std::size_t least = best > length ? best - length : 0;
        // With best 5, longest 7 and 3 letters placed, least is 2 and the result is 11100: words
        // that end 2, 3 or 4 letters further on. length may not exceed longest.
        return ((2u << (longest - length)) - 1) & ~((1u << least) - 1);
    }
};

std::vector<std::string> SharpDawg::GetLongestWordsWithLetters(std::string_view letters, int minimum, int maximum,
                                                               std::string_view alphabet,
                                                               const SharpDawg* blackList) const {
    const int reachable = std::min({maximum, longestPossibleLength, static_cast<int>(letters.size())});
    if (reachable < std::max(minimum, 1)) return {};
    Search search{.best = static_cast<std::size_t>(std::max(minimum, 1)),
                  .longest = static_cast<std::size_t>(reachable),
                  .blackList = blackList};
    std::uint64_t all = 0;
    // Higher than any symbol, so the first letter opens a stretch and back() has one to return.
    // The alphabet "abzc" gives two: a, b, z and then c.
    int last = symbolCount;
    for (const char letter : alphabet) {
        const int symbol = SymbolOf(letter);
        if (symbol == none) continue;
        if (symbol < last) search.stretches.push_back(0);
        search.stretches.back() |= std::uint64_t{1} << symbol;
        all |= std::uint64_t{1} << symbol;
        last = symbol;
    }
    for (const char letter : letters) {
        const int symbol = SymbolOf(letter);
        if (symbol == none || !(all >> symbol & 1)) continue;
        ++search.left[static_cast<std::size_t>(symbol)];
        search.atHand |= std::uint64_t{1} << symbol;
    }
    Walk(search, 0);
    return std::move(search.found);
}

// Follows only letters that are at hand, and only where a word as long as the best can still end.
void SharpDawg::Walk(Search& search, std::size_t node) const {
    const std::span<const std::uint32_t> below = ChildrenOf(node);
    const std::uint64_t mask = masks[node];
    for (const std::uint64_t stretch : search.stretches) {
        // open is a copy, taken lowest bit first: 1010 gives 0010, then 1000. Try restores atHand
        // before it returns, so the copy stays right.
        for (std::uint64_t open = mask & search.atHand & stretch; open; open &= open - 1) {
            const std::uint64_t bit = open & -open;
            // Counts within the whole mask, not within open, as below has a child for every letter
            // of the node.
            Try(search, bit, below[static_cast<std::size_t>(std::popcount(mask & (bit - 1)))]);
        }
    }
}

void SharpDawg::Try(Search& search, std::uint64_t letter, std::size_t child) const {
    const std::size_t length = search.word.size() + 1;
    if (!(lengthsBelow[child] & search.Wanted(length))) return;
    const int symbol = std::countr_zero(letter);
    int& left = search.left[static_cast<std::size_t>(symbol)];
    if (--left == 0) search.atHand &= ~letter;
    search.word += LetterOf(symbol);
    // Goes deeper before it counts the word itself, so "cares" sets best to 5 and "care" is then
    // too short to be kept.
    if (length < search.longest) Walk(search, child);
    const bool counts =
        IsWordEnd(child) && length >= search.best && !(search.blackList && search.blackList->ContainsWord(search.word));
    if (counts) {
        if (length > search.best) search.found.clear();
        search.best = length;
        search.found.push_back(search.word);
    }
    search.word.pop_back();
    if (++left == 1) search.atHand |= letter;
}

// The recursion ends because Read refuses circles. Shared nodes are walked once for each path that
// leads to them, and a word comes before those it begins.
std::vector<std::string> SharpDawg::AllWords() const {
    std::vector<std::string> words;
    std::string word;
    const auto walk = [&](const auto& self, int node) -> void {
        for (int symbol = 0; symbol < symbolCount; ++symbol) {
            const int child = Child(node, symbol);
            if (child == none) continue;
            word += LetterOf(symbol);
            // A first letter without words has an empty node, which is no word.
            if (IsWordEnd(static_cast<std::size_t>(child)) && word.size() > 1) words.push_back(word);
            self(self, child);
            word.pop_back();
        }
    };
    walk(walk, 0);
    return words;
}

std::size_t SharpDawg::BytesUsed() const {
    return masks.size() * sizeof masks[0] + firstChild.size() * sizeof firstChild[0] +
           children.size() * sizeof children[0] + lengthsBelow.size() * sizeof lengthsBelow[0];
}
