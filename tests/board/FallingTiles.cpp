/*
 * Plays small drawn boards and checks what falls, what stays and what is counted when tiles are
 * removed. A board is written row by row from the top, so the last group is y = 0, and
 * placeHolders 0 to 7 are that bottom row. Remove takes tiles away without a word and stops after
 * one pass of drops, before random new tiles can match; Settle then plays on to rest.
 */
#include <gtest/gtest.h>

#include "tests/board/TestLevel.h"

namespace {

const AnyWord anyWord;

void Remove(Play& play, std::initializer_list<GridVector> cells) {
    std::vector<Tile*> tiles;
    for (GridVector cell : cells) tiles.push_back(play.level.grid.GetTile(cell));
    ASSERT_TRUE(play.level.player.RemoveWithoutWord(tiles));
    // One pass of drops: what follows depends on the new colours.
    while (play.level.CurrentStateID() == TilePuzzleStateID::DropTiles) play.level.Tick();
}

}  // namespace

TEST(FallingTiles, FollowGapsAndSlideAroundWhatDoesNotMove) {
    struct Case {
        const char* what;
        std::string_view board;
        std::initializer_list<GridVector> removed;
        std::string_view after;
    };
    // In the drawings '?' fits any tile, as new ones are random, and '.' is drawn for gaps and
    // holes alike. First, Y leaves {2, 0} and the whole column moves down by one. Second, C falls
    // from {2, 4} through two gap cells to {2, 1}. Third, G slides from {1, 3} to {2, 2}, and
    // column 1 refills from the top while the tiles above the hole stay.
    const Case cases[] = {
        {"a column moves down and one tile comes",
         "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG",
         {{2, 0}},
         "RB?GGPGB CGCPRBCG YPYBCGYP RBRGYPRB CGCPRBCG YPYBCGYP RBRGYPRB CGCPRBCG"},
        {"tiles fall through a gap",
         "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CG-PRBCG YP-BCGYP RBCGYPRB CGYPRBCG",
         {{2, 1}},
         "RB?GGPGB CGCPRBCG YPYBCGYP RBRGYPRB CG.PRBCG YP.BCGYP RBCGYPRB CGYPRBCG"},
        {"under a hole they slide in from the side",
         "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGxPRBCG YPRBCGYP RBCGYPRB CGYPRBCG",
         {{2, 2}},
         "R?CGGPGB CBYPRBCG YGRBCGYP RPCGYPRB CB.PRBCG YPGBCGYP RBCGYPRB CGYPRBCG"},
    };
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.what);
        const LevelTemplate level = DrawLevel(expected.board);
        Play play(StartOf(level, expected.board, &anyWord));
        Remove(play, expected.removed);
        EXPECT_TRUE(Fits(Draw(play.level), expected.after));
        // Such a removal is no move of the player: it scores nothing and all 30 moves remain.
        EXPECT_EQ(play.level.progress.Score(), 0);
        EXPECT_EQ(play.level.progress.Moves().movesLeft, 30);
    }
}

TEST(FallingTiles, StopWhenNoneCanReachWhatIsEmpty) {
    // The only way into the cell below the hole is closed by holes on both sides.
    constexpr std::string_view board = "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP xxxGYPRB CGYPRBCG";
    LevelTemplate level = DrawLevel(board);
    Play play(StartOf(level, board, &anyWord));
    Remove(play, {{0, 0}, {1, 0}});
    play.Settle();
    // Y doesn't slide along its row into the empty cell beside it, and the board still comes to
    // rest and awaits the player instead of dropping for ever.
    EXPECT_EQ(play.At(2, 0).tileColor, TileColor::Yellow);
    EXPECT_EQ(play.level.grid.GetTile({0, 0}), nullptr);
    EXPECT_TRUE(play.level.player.IsAwaited());
}

TEST(Cages, AreFreedAtTheBottomOnce) {
    constexpr std::string_view board = "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP OBCGYPRB CGYPRBCG";
    LevelTemplate level = DrawLevel(board);
    level.objectives.push_back(
        {.type = LevelObjectiveType::RemoveBringToBottomTiles, .targetValue = 2, .texts = {}, .text = {}});
    Play play(StartOf(level, board, &anyWord));
    EXPECT_EQ(play.level.player.Swap({0, 1}, right), SwapResult::Failed);
    play.Settle();
    Remove(play, {{0, 0}});
    play.Settle();
    // The cage drops from {0, 1} to {0, 0} and counts once. The target of two makes a second count
    // visible, as Remaining would then be 0.
    EXPECT_EQ(play.level.progress.objectives.All()[0].actual, 1);
    EXPECT_EQ(play.level.progress.objectives.All()[0].Remaining(), 1);
}

TEST(Cages, ThreeInALineMatchNothingAndBombsSpareThem) {
    constexpr std::string_view board = "RBCGGPGB CGYPRBCG YPRBCGYP RBOOOPRB CGY12BCG YPRBCGYP RBCGYPRB CGYPRBCG";
    const LevelTemplate level = DrawLevel(board);
    Play play(StartOf(level, board, &anyWord));
    // Two special tiles may be swapped without a match. The blast covers the five by five cells
    // around {4, 3}, x 2 to 6 and y 1 to 5, and the three cages inside it stay.
    ASSERT_EQ(play.Swap({3, 3}, right), SwapResult::SwappedSpecialTile);
    EXPECT_TRUE(Fits(play.BoardAt(TilePuzzleStateID::DropTiles),
                     "???????? ???????? ??+++++? ??OOO++? ??+..++? ??+++++? ??+++++? ????????"));
}

TEST(Cages, ComeAfterEnoughNewTiles) {
    constexpr std::string_view board = "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG";
    LevelTemplate level = DrawLevel(board);
    level.objectives.push_back({.type = LevelObjectiveType::RemoveBringToBottomTiles,
                                .targetValue = 1,
                                .texts = {},
                                .frequencyForBringToBottom = 2,
                                .text = {}});
    Play play(StartOf(level, board, &anyWord));
    Remove(play, {{0, 0}, {1, 0}, {2, 0}, {3, 0}, {4, 0}});
    EXPECT_TRUE(Fits(Draw(play.level), "???O???? ???????? ???????? ???????? ???????? ???????? ???????? ????????"));
    // Five new tiles came and the frequency is two, yet just one cage is released, which is all
    // the target asks for.
    EXPECT_EQ(play.level.progress.objectives.All()[0].releasedCount, 1);
}

TEST(Chains, HoldTilesUntilALetterIsMatchedBeside) {
    constexpr std::string_view board = "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP CGBPRGCG BPRYGYPY";
    LevelTemplate level = DrawLevel(board);
    level.placeHolders[3].isChained = true;
    level.placeHolders[3].startAsLetter["English"] = "q";
    level.placeHolders[0].isChained = true;
    Play play(StartOf(level, board, &anyWord));
    EXPECT_TRUE(play.At(3, 0).isLetterIndestructable);
    EXPECT_FALSE(play.level.player.IsLetterSelectable({3, 0}));
    // Unknown is the answer to a swap that isn't tried at all, unlike Failed. A chained tile can
    // neither be moved nor be pushed away by its neighbour.
    EXPECT_EQ(play.Swap({0, 0}, right), SwapResult::Unknown);
    EXPECT_EQ(play.Swap({1, 0}, left), SwapResult::Unknown);

    // {3, 0} lies beside the removed tile and loses its chain; {0, 0} is two cells away and keeps
    // it.
    Remove(play, {{2, 0}});
    EXPECT_TRUE(play.level.player.IsLetterSelectable({3, 0}));
    EXPECT_TRUE(play.level.grid.GetPlaceHolder({0, 0}).isChained);
}

TEST(Chains, HoldNoLettersForTheCrew) {
    constexpr std::string_view board = "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP CGBPRGCG BPRYGYPY";
    LevelTemplate level = DrawLevel(board);
    for (const std::size_t cell : {0u, 3u}) {
        level.placeHolders[cell].isChained = true;
        level.placeHolders[cell].startAsLetter["English"] = "q";
    }
    LevelStart start = StartOf(level, board, &anyWord);
    // Two letters at once are allowed, but of the three on the board just {6, 5} is free of
    // chains, so it alone may be chosen.
    start.crewLettersAtOnce = 2;
    Play play(start);
    play.level.letters.ConvertToLetter(play.At(6, 5), 'a');
    play.Settle();
    EXPECT_FALSE(play.At(0, 0).isCrewEvent || play.At(3, 0).isCrewEvent);
    EXPECT_TRUE(play.At(6, 5).isCrewEvent);

    // With {0, 0} freed, {3, 0} is the last chained cell. The forced shuffle may give letters new
    // places, and none that carries isCrewEvent may end up held by that chain.
    play.level.BreakChain(play.level.grid.GetPlaceHolder({0, 0}));
    play.level.SetTransition(TilePuzzleTransition::NoMoreMatches);
    play.Settle();
    for (const Tile* letter : play.level.grid.FindAllLetterTiles(false)) {
        EXPECT_FALSE(letter->isLetterIndestructable && letter->isCrewEvent) << "shuffled";
    }
}

TEST(StartLetters, AreLettersOfTheLanguageInEitherCase) {
    constexpr std::string_view board = "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP CGBPRGCG BPRYGYPY";
    LevelTemplate level = DrawLevel(board);
    level.placeHolders[3].startAsLetter["English"] = "Q";
    // English has no é, so the cell keeps its plain tile instead of taking the letter e.
    level.placeHolders[0].startAsLetter["English"] = "é";
    Play play(StartOf(level, board, &anyWord));
    EXPECT_EQ(play.At(3, 0).letter, 'q');
    EXPECT_FALSE(play.At(0, 0).IsLetter());
    // A null tile stands for a letter that lies on no cell; two of them bring the word to three
    // letters.
    const WordLetter word[] = {{&play.At(3, 0), play.At(3, 0).letter}, {nullptr, 'u'}, {nullptr, 'a'}};
    EXPECT_TRUE(play.level.player.SubmitWord(word));
    play.Settle();
    EXPECT_GT(play.level.progress.Score(), 0);
}

TEST(Blockers, LoseOneTierATurnAndThenFill) {
    constexpr std::string_view board = "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CG#PRBCG";
    LevelTemplate level = DrawLevel(board);
    level.numOfTiersForBlockers = 5;
    level.placeHolders[2].blockerTierOverride = 2;
    Play play(StartOf(level, board, &anyWord));
    const PlaceHolder& blocker = play.level.grid.GetPlaceHolder({2, 0});
    // Both neighbours go in the same turn, yet the blocker falls from two tiers to one, not to
    // none. While a tier is left the cell holds no tile.
    Remove(play, {{1, 0}, {3, 0}});
    EXPECT_EQ(blocker.tiersLeft, 1);
    EXPECT_EQ(blocker.tile, nullptr);
    play.Settle();
    // Random tiles that matched while settling may already have taken the last tier, so the second
    // hit is given only if it is still needed.
    if (blocker.tiersLeft == 1) Remove(play, {{2, 1}});
    EXPECT_EQ(blocker.tiersLeft, 0);
    EXPECT_NE(blocker.tile, nullptr);
}

TEST(Jelly, LosesATierToEachTileThatGoesAndScoresWithTheLast) {
    constexpr std::string_view board = "RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYBRR CGYPBRCG";
    LevelTemplate level = DrawLevel(board);
    level.cellTemplates = CellTemplates::Jelly;
    Play play(StartOf(level, board, &anyWord));
    const auto jellyIn = [&play](int x, int y) { return play.level.grid.GetPlaceHolder({x, y}).jellyTiers; };
    const auto allJelly = [&play] {
        int tiers = 0;
        for (const PlaceHolder& cell : play.level.grid.Board()) tiers += cell.jellyTiers;
        return tiers;
    };
    EXPECT_EQ(allJelly(), 2 * 64);
    // R rises from {5, 0} beside the two at {6, 1} and {7, 1}; three cells lose a tier each, so
    // 128 becomes 125.
    EXPECT_EQ(play.Swap({5, 0}, up), SwapResult::Succeeded);
    for (const int x : {5, 6, 7}) EXPECT_EQ(jellyIn(x, 1), 1) << "the match takes one, " << x;
    EXPECT_EQ(allJelly(), 2 * 64 - 3) << "tiles that only move take nothing";

    play.level.SetTransition(TilePuzzleTransition::NoMoreMatches);
    while (play.level.CurrentStateID() != TilePuzzleStateID::DropTiles) play.level.Tick();
    EXPECT_EQ(allJelly(), 2 * 64 - 3) << "nor do shuffled ones";

    play.Settle();
    const PlaceHolder& thin = play.level.grid.GetPlaceHolder({5, 1});
    const int before = play.level.progress.Score();
    Remove(play, {thin.gridCoord});
    EXPECT_EQ(thin.jellyTiers, 0);
    // The removal itself scores nothing, so the 20 points come from the last tier of jelly.
    EXPECT_EQ(play.level.progress.Score(), before + 20);
}

TEST(Jelly, IsGoneWhereFourInARowLeaveStripes) {
    constexpr std::string_view board = "RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGRBRR CGYPBRCG";
    LevelTemplate level = DrawLevel(board);
    level.cellTemplates = CellTemplates::Jelly;
    Play play(StartOf(level, board, &anyWord));
    EXPECT_EQ(play.Swap({5, 0}, up), SwapResult::Succeeded);
    // The moved tile, now at {5, 1}, completes four in a row, and its cell loses both tiers while
    // the other three lose one.
    for (const int x : {4, 5, 6, 7}) EXPECT_EQ(play.level.grid.GetPlaceHolder({x, 1}).jellyTiers, x == 5 ? 0 : 1);
}

TEST(Jelly, ComesOutOfTheIceWithAllItsTiers) {
    constexpr std::string_view board = "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CG#PRBCG";
    LevelTemplate level = DrawLevel(board);
    level.cellTemplates = CellTemplates::BlockedJelly;
    level.numOfTiersForBlockers = 3;
    Play play(StartOf(level, board, &anyWord));
    const PlaceHolder& ice = play.level.grid.GetPlaceHolder({2, 0});
    EXPECT_TRUE(ice.IsInIce());
    // One hit is enough although blockers have three tiers here, and both tiers of jelly come out
    // whole.
    Remove(play, {{1, 0}});
    EXPECT_FALSE(ice.IsInIce()) << "one hit breaks it";
    EXPECT_EQ(ice.jellyTiers, 2);
    ASSERT_NE(ice.tile, nullptr);
    play.Settle();
    Remove(play, {{2, 0}});
    EXPECT_EQ(ice.jellyTiers, 1);
}
