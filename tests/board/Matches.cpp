/*
 * Checks what a swap, the match finder and the hint finder make of small drawn boards. The tests
 * that swap run a whole Play, built by DrawLevel and StartOf from the same drawing, and then read
 * its recorded boards, score and moves. The tests that only look for lines use Colors, which puts
 * tiles straight into a grid and runs no game. Cells are written x,y with 0,0 at the bottom left,
 * while a drawing begins with the top row.
 */
#include <gtest/gtest.h>

#include "engine/base/Text.h"

#include "tests/board/TestLevel.h"

namespace {

// StartOf keeps only the address in LevelStart, so the judge lives at namespace scope and outlasts
// each Play.
const AnyWord anyWord;

// Only colours, without tiles.
struct Colors {
    explicit Colors(std::string_view board) : grid(DrawLevel(board), "English") {
        // A named local, because StartOf stores a pointer to it in start. Signs without a tile,
        // such as '.' and '#', leave their cells empty.
        const LevelTemplate level = DrawLevel(board);
        const LevelStart start = StartOf(level, board);
        for (const TilePositionAndType& tile : start.startWithTiles) {
            grid.SetTile(grid.GetPlaceHolder(tile.pos), grid.NewTile(tile.color, tile.mode));
        }
    }
    PuzzleGrid grid;
    // Declared after grid, because members are initialised in declaration order and the matcher is
    // built on the grid.
    TileMatcher matcher{grid};
};

}  // namespace

TEST(Matches, BecomeLettersAndSpecialTiles) {
    struct Case {
        const char* what;
        std::string_view board;
        GridVector from, direction;
        std::string_view after;
        int score;
    };
    // In the first case the B at 2,1 changes places with the R at 2,0, so row 0 begins with BBB
    // and three letters appear. A line of three gives 300, of four 800 and of five 2500; the
    // crossing cases give 300 + 300 and 2500 + 300.
    const Case cases[] = {
        {"three become letters",
         R"(CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGBPRBCG BBRYGCPY)",
         {2, 1},
         down,
         "???????? ???????? ???????? ???????? ???????? ???????? ???????? +++?????",
         300},
        {"four leave a striped tile where the moved one arrived",
         R"(CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGBPRBCG BBRBGCPY)",
         {2, 1},
         down,
         "???????? ???????? ???????? ???????? ???????? ???????? ???????? ++S+????",
         800},
        {"five leave a super bomb",
         R"(CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGBPRGCG BBRBBCPY)",
         {2, 1},
         down,
         "???????? ???????? ???????? ???????? ???????? ???????? ???????? ++*++???",
         2500},
        {"two that cross leave a bomb",
         R"(CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBBGYPRB CGBPRGCG BBRBRCPY)",
         {3, 0},
         left,
         "???????? ???????? ???????? ???????? ???????? ??+????? ??+????? ++X?????",
         600},
        {"five that cross three leave a super bomb",
         "CGYPRBCG YPRBCGYP RBCGYPRB CGBPRBCG BBRBBGYP RGBGYPRB CGBPRGCG YPRYCCPY",
         {2, 4},
         down,
         "???????? ???????? ???????? ???????? ++*++??? ??+????? ??+????? ????????",
         2800},
    };
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.what);
        const LevelTemplate level = DrawLevel(expected.board);
        Play play(StartOf(level, expected.board, &anyWord));
        ASSERT_EQ(play.Swap(expected.from, expected.direction), SwapResult::Succeeded);
        EXPECT_EQ(play.States(), "2 3 2 7 1");
        // BoardAt gives the first board recorded for that state, so tiles that fall later do not
        // disturb the comparison.
        EXPECT_TRUE(Fits(play.BoardAt(TilePuzzleStateID::DropTiles), expected.after));
        EXPECT_EQ(play.level.progress.Score(), expected.score);
        EXPECT_EQ(play.level.progress.Moves().movesLeft, 29);
    }
}

TEST(Matches, ASwapWithoutOneComesBackAndIsFree) {
    constexpr std::string_view board = "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG";
    const LevelTemplate level = DrawLevel(board);
    Play play(StartOf(level, board));
    const std::string before = Draw(play.level);
    EXPECT_EQ(play.Swap({0, 0}, right), SwapResult::Failed);
    // There is no cell to the left of 0,0, which is told apart from a possible swap that makes no
    // line.
    EXPECT_EQ(play.Swap({0, 0}, left), SwapResult::Unknown);
    EXPECT_EQ(Draw(play.level), before);
    EXPECT_EQ(play.States(), "");
    EXPECT_EQ(play.level.progress.Moves().movesLeft, 30);
}

TEST(Matches, AreFoundByColourAndLine) {
    struct Case {
        std::string_view board;
        std::vector<std::string> matches;
    };
    // The order counts: red before blue, rows before columns. Two red runs in one row come as a
    // single Match of six cells. Cages and super bombs have the colour Unset and form no line,
    // even three in a row.
    const Case cases[] = {
        {"........ ........ ........ ........ ........ ........ ........ RRRBRRRB", {"0,0 1,0 2,0 4,0 5,0 6,0"}},
        {"........ ........ ........ ........ ........ B....... BRRR.... BBB.....",
         {"1,1 2,1 3,1", "0,0 1,0 2,0", "0,0 0,1 0,2"}},
        {"GGGGGGGG ........ ........ ........ ........ ........ ........ RR.RR...",
         {"0,7 1,7 2,7 3,7 4,7 5,7 6,7 7,7"}},
        {"OOO..... ***..... ........ ........ ........ ........ ........ ........", {}},
    };
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.board);
        Colors colors(expected.board);
        std::vector<Match> matches;
        colors.matcher.GetMatches(matches);
        std::vector<std::string> found;
        for (const Match& match : matches) {
            std::string& cells = found.emplace_back();
            for (const PlaceHolder* cell : match.Cells())
                cells += Text(cells.empty() ? "" : " ", cell->gridCoord.ToString());
        }
        EXPECT_EQ(found, expected.matches);
        EXPECT_EQ(colors.matcher.HasMatches(), !expected.matches.empty());
    }
}

TEST(Matches, TheFirstHintIsTheLowestColourLineAndPattern) {
    struct Case {
        std::string_view board;
        std::string hint;  // the tile to move, and where it goes
    };
    // Colour goes before height: red at y 5 wins over blue at y 0. A super bomb needs no line, and
    // its swap at 1,1 is offered ahead of the green at 2,1 that could complete column 1. Shut in
    // by cages, a blocker and an empty cell, it gives no hint.
    const Case cases[] = {
        {"........ ........ RRGR.... ........ ........ ........ ........ BBGB....", "3,5 2,5"},
        {"........ ........ ........ ........ ........ ........ ........ RGRR....", "0,0 1,0"},
        {"........ ........ ........ ........ ........ ........ ........ RR.R....", ""},
        {"........ ........ ........ ........ ........ ........ ........ RR#R....", ""},
        {"........ ........ ........ ........ ........ ........ ..R..... RRG.....", "2,1 2,0"},
        {"........ ........ ........ ........ ........ ........ RGR..... GRG.....", "1,0 1,1"},
        {"........ ........ ........ ........ R....... G....... R....... R.......", "0,3 0,2"},
        {"........ ........ ........ ........ ........ .G...... O*G..... .G......", "1,1 1,2"},
        {"........ ........ ........ ........ ........ ........ O*#..... .O......", ""},
    };
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.board);
        Colors colors(expected.board);
        const auto hint = colors.matcher.GetHint();
        EXPECT_EQ(hint ? hint->holder.ToString() + " " + (hint->holder + hint->direction).ToString() : "",
                  expected.hint);
    }
    Colors chained("........ ........ ........ ........ ........ ........ ........ RRGR.GGR");
    // Without the chain, the red at 3,0 could move to 2,0 and complete a line of three.
    chained.grid.GetPlaceHolder({3, 0}).isChained = true;
    EXPECT_FALSE(chained.matcher.GetHint());
}
