// How fast levels play themselves out, and how fast a possible swap is found.
#include <benchmark/benchmark.h>

#include <fstream>
#include <iterator>
#include <string>
#include <vector>

#include "board/TilePuzzleController.h"
#include "board/WordJudge.h"
#include "engine/base/Text.h"
#include "levels/LevelFile.h"

namespace {

// Stands in for the dictionary by accepting whatever is spelled, so the figures hold the cost of
// the board and not that of looking words up.
class AnyWord : public WordJudge {
  public:
    bool IsWordValid(std::string_view) const override { return true; }
    std::string Get3LetterWordThatCanBeFormedWith(std::string_view letters) const override {
        // Fewer than three letters give an empty string: "ab" gives "", "abcd" gives "abc".
        return std::string(letters.size() < 3 ? "" : letters.substr(0, 3));
    }
};

std::vector<LevelTemplate> BuiltInLevels() {
    std::vector<LevelTemplate> levels;
    // Takes 1, 6, 11 and so on up to 496, a hundred numbers spread over the whole range.
    for (int number = 1; number <= 500; number += 5) {
        std::ifstream file(Text("assets/levels/default/level_", number, ".json"), std::ios::binary);
        const std::string json{std::istreambuf_iterator<char>(file), {}};
        if (const auto level = LevelFile::Read(json, "English")) levels.push_back(*level);
    }
    return levels;
}

void Settle(TilePuzzleController& level) {
    // Ticks until a move is wanted or the level has its result. Nobody is here to answer an offer
    // to continue, so it is declined and the level can end.
    while (!level.player.IsAwaited() && !level.ending.Result()) {
        level.Tick();
        if (level.ending.IsOfferingToContinue()) level.ending.GiveUp();
    }
}

void TakeFirstHint(TilePuzzleController& level) {
    if (const auto hint = level.matcher.GetHint()) {
        level.player.Swap(hint->holder, hint->direction);
        return;
    }
    // Without a swap to make, the first three selectable letters are handed in as a word, which
    // AnyWord accepts whatever they spell.
    const std::vector<Tile*> tiles = level.grid.FindSelectableLetters();
    std::vector<WordLetter> word;
    for (Tile* tile : std::span(tiles).first(3)) word.push_back({tile, tile->letter});
    level.player.SubmitWord(word);
}

void WholeLevels(benchmark::State& state) {
    const std::vector<LevelTemplate> levels = BuiltInLevels();
    if (levels.empty()) return state.SkipWithError("run it in the project's folder");
    const AnyWord words;
    size_t next = 0;
    for (auto _ : state) {
        // The index lives outside the loop and wraps: with 100 levels, the 101st round plays the
        // first one again.
        TilePuzzleController level({.level = &levels[next++ % levels.size()], .words = &words});
        level.StartGame();
        // Settle runs before the first move and after each one, so a move is made only while the
        // player is awaited and no result exists.
        for (Settle(level); !level.ending.Result(); Settle(level)) TakeFirstHint(level);
        benchmark::DoNotOptimize(level.progress.Score());
    }
    // A rate is divided by the elapsed time, so this reads as levels per second.
    state.counters["levels"] = benchmark::Counter(static_cast<double>(state.iterations()), benchmark::Counter::kIsRate);
}
BENCHMARK(WholeLevels)->Unit(benchmark::kMicrosecond);

// The longest search: a full board without any possible swap.
void HintSearch(benchmark::State& state) {
    LevelTemplate level;
    for (int i = 0; i < LevelTemplate::cells; ++i) {
        level.placeHolders.emplace_back().placeHolderType = PlaceHolderType::InteractableTile;
    }
    PuzzleGrid grid(level, "English");
    for (PlaceHolder& cell : grid.Board()) {
        // Neighbours in a row differ by one colour and in a column by two: (0,0) gets 0, (1,0)
        // gets 1, (0,1) gets 2. The check below makes sure that this leaves no swap.
        const int color = (cell.gridCoord.x + 2 * cell.gridCoord.y) % 6;
        grid.SetTile(cell, grid.NewTile(static_cast<TileColor>(color), TileMode::Normal));
    }
    const TileMatcher matcher(grid);
    if (matcher.GetHint()) return state.SkipWithError("the board holds a swap");
    for (auto _ : state) benchmark::DoNotOptimize(matcher.GetHint());
}
BENCHMARK(HintSearch);

}  // namespace
