// The dictionary beside two other ways to keep the same words.
#include <benchmark/benchmark.h>

#include <fstream>
#include <iterator>
#include <random>
#include <unordered_set>

#include "board/words/SharpDawg.h"
#include "levels/Letters.h"

#if __has_include(<marisa.h>)
#include <marisa.h>
// Set only where the library's header is found; elsewhere the trie is left out and the other
// benchmarks still build.
#define HAS_TRIE 1
#endif

namespace {

// Reads the whole file and builds a new graph at each call. The reason for a failure is dropped
// here.
std::shared_ptr<const SharpDawg> Load(const char* language) {
    std::ifstream file(std::string("assets/dictionaries/") + language + "/dawg", std::ios::binary);
    const std::string bytes{std::istreambuf_iterator<char>(file), {}};
    std::string reason;
    return SharpDawg::Read({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()}, reason);
}

const SharpDawg& French() {
    // Built at the first call and kept to the end, so the benchmarks of lookups share one graph
    // and do not load it again.
    static const auto graph = Load("French");
    return *graph;
}

// Half of them words, half not, in no order.
const std::vector<std::string>& Questions() {
    static const std::vector<std::string> questions = [] {
        std::vector<std::string> all = French().AllWords();
        // The fixed seed gives each way of keeping words the same questions in the same order, or
        // their times could not be compared.
        std::mt19937 random(1);
        std::shuffle(all.begin(), all.end(), random);
        // Cut after shuffling, so that the sample comes from the whole dictionary and not from its
        // beginning.
        all.resize(50'000);
        // Every second word gets a 'w' in its middle: "maison" has six letters, so index 3 changes
        // and it becomes "maiwon". The length stays, so a wrong word cannot be told by its size.
        for (std::size_t i = 0; i < all.size(); i += 2) all[i][all[i].size() / 2] = 'w';
        return all;
    }();
    return questions;
}

// The way of asking is a template parameter, so the compiler can inline it and the loop around it
// costs the same for all.
template <class Contains>
void Ask(benchmark::State& state, const Contains& contains) {
    const std::vector<std::string>& questions = Questions();
    std::size_t i = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(contains(questions[i]));
        // Starts over by comparing instead of dividing, as a division would weigh on so short a
        // loop.
        if (++i == questions.size()) i = 0;
    }
}

void LookupInGraph(benchmark::State& state) {
    Ask(state, [](const std::string& word) { return French().ContainsWord(word); });
    state.counters["bytes"] = static_cast<double>(French().BytesUsed());
}
BENCHMARK(LookupInGraph);

void LookupInHashSet(benchmark::State& state) {
    // The set is filled before the timed loop, so building it is not part of the figure.
    const auto words = French().AllWords();
    const std::unordered_set<std::string> set(words.begin(), words.end());
    Ask(state, [&set](const std::string& word) { return set.contains(word); });
    // A node holds the string, its hash and the link; longer strings lie outside it.
    double bytes = static_cast<double>(set.bucket_count() * sizeof(void*));
    // An estimate per word: one of 10 bytes counts as 64, one of 20 as 96.
    for (const std::string& word : set) bytes += 64 + (word.size() > 15 ? 32 : 0);
    state.counters["bytes"] = bytes;
}
BENCHMARK(LookupInHashSet);

#ifdef HAS_TRIE
void LookupInTrie(benchmark::State& state) {
    marisa::Keyset keys;
    for (const std::string& word : French().AllWords()) keys.push_back(word.c_str());
    marisa::Trie trie;
    trie.build(keys);
    // One agent serves all questions, so its state is not set up for each. It only points at the
    // word it is given, which stays alive during the lookup.
    marisa::Agent agent;
    Ask(state, [&](const std::string& word) {
        agent.set_query(word.data(), word.size());
        return trie.lookup(agent);
    });
    state.counters["bytes"] = static_cast<double>(trie.total_size());
}
BENCHMARK(LookupInTrie);
#endif

void ReadArabic(benchmark::State& state) {
    // Calls Load directly and keeps nothing, so each round pays for reading the file as well as
    // for building the graph.
    for (auto _ : state) benchmark::DoNotOptimize(Load("Arabic"));
}
BENCHMARK(ReadArabic)->Unit(benchmark::kMillisecond);

// Letters as the bag deals them. A full board of Arabic letters forms over a million words of twelve letters.
void LongestWords(benchmark::State& state, const char* language) {
    const auto graph = Load(language);
    const Letters& letters = Letters::Of(language);
    std::string bag = letters.Bag();
    // A fixed seed repeats the same row of bags in each run of the program.
    std::mt19937 random(5);
    for (auto _ : state) {
        std::shuffle(bag.begin(), bag.end(), random);
        // The front of the shuffled bag is a draw without putting letters back: with 20 as
        // argument, the first 20 of them are searched for words of 3 to 12 letters.
        benchmark::DoNotOptimize(graph->GetLongestWordsWithLetters(
            std::string_view(bag).substr(0, static_cast<std::size_t>(state.range(0))), 3, 12, letters.Alphabet()));
    }
}
BENCHMARK_CAPTURE(LongestWords, Arabic, "Arabic")->Arg(20)->Arg(64)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(LongestWords, English, "English")->Arg(20)->Arg(64)->Unit(benchmark::kMillisecond);

}  // namespace
