/*
 * Checks what special tiles clear when they are swapped together, fired singly or hit by each
 * other's effects. Most tests compare a drawing with the board recorded on entering DropTiles,
 * where '+' stands for a letter, '.' for no tile and '?' for a cell that is not checked. A turn
 * begins either with a Swap or by queueing tiles and setting the transition by hand, and Settle
 * then plays it out. The last test listens to the controller itself and compares times instead of
 * boards.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>

#include "tests/board/TestLevel.h"

namespace {

const AnyWord anyWord;

}  // namespace

// The board as it is when the effects are over, before anything falls.
TEST(SpecialTiles, ClearWhatTheyShouldWhenTwoAreSwapped) {
    struct Case {
        const char* what;
        std::string_view board;
        std::string_view after;
    };
    // The tile at 3,3 is swapped to the right, so that all is measured from 4,3.
    const Case cases[] = {
        {"two striped tiles clear a row and a column",
         "RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYrbBCG YPRBCGYP RBCGYPRB CGYPRBCG",
         "????+??? ????+??? ????+??? ????+??? +++..+++ ????+??? ????+??? ????+???"},
        {"two bombs clear five by five", "RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGY12BCG YPRBCGYP RBCGYPRB CGYPRBCG",
         "???????? ???????? ??+++++? ??+++++? ??+..++? ??+++++? ??+++++? ????????"},
        {"a striped tile and a bomb clear three rows and columns",
         "RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYr2BCG YPRBCGYP RBCGYPRB CGYPRBCG",
         "???+++?? ???+++?? ???+++?? ++++++++ +++..+++ ++++++++ ???+++?? ???+++??"},
        {"a super bomb takes the colour it is swapped with",
         "RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGY*GBCG YPRBCGYP RBCGYPRB CGYPRBCG",
         "RBC+YPRB C+YPRBC+ YPRBC+YP RBC+YPRB C+Y+.BC+ YPRBC+YP RBC+YPRB C+YPRBC+"},
        {"two super bombs take everything", "RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGY**BCG YPRBCGYP RBCGYPRB CGYPRBCG",
         "++++++++ ++++++++ ++++++++ ++++++++ +++..+++ ++++++++ ++++++++ ++++++++"},
    };
    // Two bombs reach two cells each way from 4,3, which is x 2 to 6 and y 1 to 5; a stripe with a
    // bomb takes rows 2 to 4 and columns 3 to 5. The two swapped tiles leave holes at 3,3 and 4,3.
    // Only the single super bomb differs: its green partner, now at 3,3, becomes a letter like the
    // other greens.
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.what);
        const LevelTemplate level = DrawLevel(expected.board);
        Play play(StartOf(level, expected.board, &anyWord));
        ASSERT_EQ(play.Swap({3, 3}, right), SwapResult::SwappedSpecialTile);
        EXPECT_TRUE(Fits(play.BoardAt(TilePuzzleStateID::DropTiles), expected.after));
        // Swapping two special tiles costs a move like any other swap, although no line is formed.
        EXPECT_EQ(play.level.progress.Moves().movesLeft, 29);
    }
}

TEST(SpecialTiles, ASuperBombTurnsItsColourIntoTheOtherSpecialTile) {
    constexpr std::string_view board = "RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CPY*1BCG YPRBCGYP RBCGYPRB CGYPYBCG";
    const LevelTemplate level = DrawLevel(board);
    Play play(StartOf(level, board, &anyWord));
    ASSERT_EQ(play.Swap({3, 3}, right), SwapResult::SwappedSpecialTile);
    // Every red tile went off as a bomb; each took the square around it.
    EXPECT_TRUE(Fits(play.BoardAt(TilePuzzleStateID::DropTiles),
                     ".?????.? ????.??? ??.????? .?????.? ???..??? ??.????? .?????.? ????????"));
}

TEST(SpecialTiles, AStripeHitByARowFiresAlongItsColumn) {
    constexpr std::string_view board = "RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRbCG YPRBCGYP RBCGYPRB CrRPRBCG";
    const LevelTemplate level = DrawLevel(board);
    Play play(StartOf(level, board, &anyWord));
    // The stripe takes its direction from the last swipe, so this has to be set before the tile is
    // queued and goes off.
    play.level.player.previousSwipeDirection = right;
    play.level.QueueTileForDeletion(&play.At(1, 0));  // a row, after a sideways swap
    // Settle stops at once while the player is awaited, so the turn has to be set going first.
    play.level.SetTransition(TilePuzzleTransition::RemovedTiles);
    play.Settle();
    // Only row 0 is cleared: the fired stripe leaves a hole at 1,0 and its seven neighbours become
    // letters. The striped tile at 5,3 lies outside the row and stays.
    EXPECT_TRUE(Fits(play.BoardAt(TilePuzzleStateID::DropTiles),
                     "???????? ???????? ???????? ???????? ?????S?? ???????? ???????? +.++++++"));
}

TEST(SpecialTiles, ALetterOfThisTurnGainsByTheHitAndAnOlderOneLeaves) {
    constexpr std::string_view board = "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB rGYPRBCG";
    const LevelTemplate level = DrawLevel(board);
    Play play(StartOf(level, board, &anyWord));
    // These two are queued ahead of the stripe, so that its row meets them as letters.
    play.level.QueueTileForDeletion(&play.At(3, 0));
    play.level.QueueTileForDeletion(&play.At(5, 0));
    // Clearing the flag makes this letter pass for one from an earlier turn. The row then removes
    // it, leaving the hole at 5,0, while the one at 3,0 stays.
    play.At(5, 0).isConvertedToLetterJustNow = false;
    play.level.player.previousSwipeDirection = right;
    play.level.QueueTileForDeletion(&play.At(0, 0));
    play.level.SetTransition(TilePuzzleTransition::RemovedTiles);
    play.Settle();
    EXPECT_TRUE(Fits(play.BoardAt(TilePuzzleStateID::DropTiles),
                     "???????? ???????? ???????? ???????? ???????? ???????? ???????? .++++.++"));
}

TEST(SpecialTiles, TellWhichTilesABlastHitsAndWhen) {
    struct Picture : LevelListener {
        void HitByBlast(const Tile& tile, const BlastHit& hit) override {
            // Delays are stored by column alone, which is unambiguous only while every hit lies in
            // row 3.
            EXPECT_EQ(tile.currentHolder->gridCoord.y, 3);
            delays[static_cast<std::size_t>(tile.currentHolder->gridCoord.x)] = hit.delayTicks;
        }
        // A column that is not hit keeps -1, since 0 is the delay of the centre itself.
        std::array<int, 8> delays{-1, -1, -1, -1, -1, -1, -1, -1};
    } picture;
    constexpr std::string_view board = "RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CG-PRBCG YPRBCGYP RBCGYPRB CCGCRBCG";
    const LevelTemplate level = DrawLevel(board);
    TilePuzzleController running(StartOf(level, board), &picture);
    running.StartGame();
    running.effects.ClearLine({4, 3}, 3, true, TileColor::Red);
    // From the centre at x 4 the delays grow as 3, 5, 8 and 10 for distances 1 to 4, the same on
    // both sides. The pass-through cell at x 2 holds no tile and reports nothing, but it does not
    // stop the blast, which reaches x 1 and 0 as if the gap were an ordinary cell.
    EXPECT_EQ(picture.delays, (std::array{10, 8, -1, 3, 0, 3, 5, 8}));
}
