#include "board/LetterSelection.h"

#include "tests/board/TestLevel.h"

namespace {

constexpr std::string_view board = "RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CCGCRBCG";

}  // namespace

TEST(LetterSelection, KeepsTheLettersInTheirOrderAndMarksTheirTiles) {
    const LevelTemplate level = DrawLevel(board);
    Play play(StartOf(level, board));
    LetterSelection& word = play.level.word;
    for (const auto& [x, letter] : {std::pair{0, 'c'}, {1, 'a'}, {2, 't'}}) {
        play.At(x, 0).letter = letter;
        EXPECT_TRUE(word.Add(play.At(x, 0)));
    }
    EXPECT_FALSE(word.Add(play.At(1, 0))) << "it is chosen already";
    EXPECT_FALSE(word.Add(Tile{})) << "it lies on no board";
    EXPECT_FALSE(word.SetLast('x')) << "that is no joker";
    EXPECT_EQ(word.PositionOf(play.At(2, 0)), 2);

    EXPECT_TRUE(word.Remove(0));
    EXPECT_FALSE(word.Remove(2));
    EXPECT_FALSE(play.At(0, 0).isLetterSelected);
    word.AddJoker('e');
    EXPECT_TRUE(word.SetLast('s'));
    EXPECT_EQ(word.Word(), "ats");
    word.Clear();
    EXPECT_FALSE(play.At(1, 0).isLetterSelected);
    EXPECT_FALSE(word.Submit()) << "no letters, no move";
}
