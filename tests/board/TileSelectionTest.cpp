/*
 * Drives a TileSelection with presses and drags on a drawn board, then looks at the chosen tile
 * and the moves left. Taps and drags end in the same swap: in the top row, R B C G G P G B, the G
 * at x 6 changes places with the P at x 5, and three G lie side by side.
 */
#include "board/TileSelection.h"

#include <gtest/gtest.h>

#include "tests/board/TestLevel.h"

namespace {

constexpr std::string_view board = "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG";
const AnyWord anyWord;

}  // namespace

TEST(TileSelection, TapsChooseMoveAndSwap) {
    const LevelTemplate level = DrawLevel(board);
    Play play(StartOf(level, board, &anyWord));
    TileSelection selection(play.level);
    selection.Press({1, 1}, {});
    selection.Press({1, 1}, {});
    EXPECT_EQ(selection.Selected(), std::nullopt);
    selection.Press({1, 1}, {});
    // (2, 2) is no neighbour of (1, 1), so the press moves the choice instead of swapping.
    selection.Press({2, 2}, {});
    EXPECT_EQ(selection.Selected(), GridVector(2, 2));
    selection.Press({6, 7}, {});
    selection.Press({5, 7}, {});
    EXPECT_EQ(selection.Selected(), std::nullopt);
    play.Settle();
    EXPECT_EQ(play.level.progress.Moves().movesLeft, 29);
}

TEST(TileSelection, DragsSwapAlongTheirLargerPart) {
    EXPECT_EQ(TileSelection::DirectionOf({19, 0}), std::nullopt);
    EXPECT_EQ(TileSelection::DirectionOf({-20, 3}), GridVector(-1, 0));
    // Neither part reaches the 19 that is too short above, so both count towards the distance; of
    // equal parts the vertical one wins.
    EXPECT_EQ(TileSelection::DirectionOf({15, -15}), GridVector(0, -1));

    const LevelTemplate level = DrawLevel(board);
    Play play(StartOf(level, board, &anyWord));
    TileSelection selection(play.level);
    selection.Press({6, 7}, {300, 300});
    selection.Drag({310, 300});
    EXPECT_EQ(selection.Selected(), GridVector(6, 7));
    selection.Drag({279, 300});
    // The swap is due at 279, which is 21 from the press; dragging on must not cost a second move.
    selection.Drag({200, 300});
    play.Settle();
    EXPECT_EQ(play.level.progress.Moves().movesLeft, 29);
}

TEST(TileSelection, MovesOnlyWhatLiesBelowTheFinger) {
    const LevelTemplate level = DrawLevel(board);
    Play play(StartOf(level, board, &anyWord));
    TileSelection selection(play.level);
    play.At(6, 6).isEnabled = false;
    selection.Press({6, 6}, {});
    EXPECT_EQ(selection.Selected(), std::nullopt) << "a lesson has closed it";
    selection.Press({6, 7}, {});
    selection.Press({6, 6}, {});
    // The last press hit the closed tile, so this drag has nothing to move and (6, 7) stays
    // chosen.
    selection.Drag({-30, 0});
    EXPECT_EQ(selection.Selected(), GridVector(6, 7));
    selection.Press({6, 7}, {});
    selection.Drag({-30, 0});
    play.Settle();
    EXPECT_EQ(play.level.progress.Moves().movesLeft, 29) << "chosen before or not";
}
