/*
 * Plays 300 random levels to find any in which the board gets stuck. Jumble builds a level from a
 * seeded generator, and the test takes hint after hint, letting the board settle in between. At
 * the end each level must have a result or be waiting for the player.
 */
#include <gtest/gtest.h>

#include <random>

#include "tests/board/TestLevel.h"

namespace {

// Far from any sensible level: holes and gaps anywhere, one colour or none, chains on chains.
LevelTemplate Jumble(std::mt19937& random) {
    // Gives 0 to bound - 1; the bound must not be 0.
    auto below = [&](int bound) { return static_cast<int>(random() % bound); };
    LevelTemplate level;
    level.isPrefilled = below(2) == 0;
    level.seed = below(1'000'000);
    level.numOfMoves = static_cast<uint8_t>(below(30));
    level.bronzeThreshold = below(3) * below(10'000);
    level.areLettersTimed = below(2) == 0;
    level.timedLettersBecomeBlockers = below(2) == 0;
    level.numOfTiersForBlockers = below(4);
    level.cellTemplates = static_cast<CellTemplates>(below(3));
    for (int i = below(7); i > 0; --i) level.tileDistribution.push_back({static_cast<TileColor>(below(6)), below(5)});
    // One number from 0 to 59 sets how odd the whole level is. With 40, about 40 % of the cells
    // get a random type and, out of 200 instead of 100, about 20 % are chained.
    const int oddCells = below(60);
    for (int i = 0; i < LevelTemplate::cells; ++i) {
        PlaceHolderInfo& cell = level.placeHolders.emplace_back();
        // Eight cells to a row: index 13 is column 5 of row 1. From index 64 on, the cells are
        // spawners, and an odd one there picks from the first two types only.
        cell.coordinates = {i % 8, i / 8};
        cell.placeHolderType = i < 64 ? PlaceHolderType::InteractableTile : PlaceHolderType::TileSpawner;
        if (below(100) < oddCells) cell.placeHolderType = static_cast<PlaceHolderType>(below(i < 64 ? 4 : 2));
        cell.isChained = below(200) < oddCells;
        if (below(30) == 0) cell.startAsLetter["English"] = "e";
    }
    for (int i = below(3); i > 0; --i) {
        LevelObjective& objective = level.objectives.emplace_back();
        objective.type = static_cast<LevelObjectiveType>(below(12));
        objective.targetValue = below(4);
        objective.text = std::string(below(3), 'e');
        objective.frequencyForBringToBottom = below(10);
    }
    return level;
}

}  // namespace

TEST(AnyLevel, ComesToRestAfterEveryMove) {
    const AnyWord anyWord;
    const WordsOf noWord;
    for (unsigned seed = 0; seed < 300; ++seed) {
        // Puts the seed into each failure; the same seed builds the same level again.
        SCOPED_TRACE(seed);
        std::mt19937 random(seed);
        const LevelTemplate level = Jumble(random);
        LevelStart start{.level = &level, .words = &noWord};
        // Odd seeds play with anyWord and even ones with noWord, 150 levels each.
        if (seed % 2) start.words = &anyWord;
        start.boosts = {VorlandexInventoryItem::beginWithGem, VorlandexInventoryItem::beginWithRemoveAllBlockers};
        TilePuzzleController running(start);
        running.StartGame();
        running.StartPlaying();
        Settle(running);
        // Sixty turns at most, since a level need not end by then; still waiting for a move is
        // accepted below. What fails is a board that has settled without a result and doesn't
        // await the player.
        for (int turn = 0; turn < 60 && running.player.IsAwaited(); ++turn) {
            TakeHint(running);
            Settle(running);
        }
        EXPECT_TRUE(running.ending.Result() || running.player.IsAwaited());
    }
}
