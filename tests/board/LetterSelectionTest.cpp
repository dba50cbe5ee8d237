/*
 * Checks the word under construction: letters from board tiles and jokers go in at the end, can be
 * taken out by position and leave together on Submit or Clear. The selection marks the tiles it
 * holds and tells a listener of its changes, so a test can watch the tiles, the word or the
 * messages.
 */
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

    // "at" is left, so position 2 now lies past the end. The joker makes it "ate", and SetLast
    // turns that into "ats".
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

TEST(LetterSelection, RefusedItsLettersCanBeChosenAgain) {
    const LevelTemplate level = DrawLevel(board);
    const WordsOf noWords;
    Play play(StartOf(level, board, &noWords));
    LetterSelection& word = play.level.word;
    for (const int x : {0, 1}) {
        play.At(x, 0).letter = 'x';
        word.Add(play.At(x, 0));
    }
    EXPECT_FALSE(word.Submit());
    EXPECT_EQ(word.Word(), "xx") << "that is no word yet";
    word.AddJoker('x');
    // True means that the move was taken, not that the word exists: three letters cost a move and
    // clear the selection even when the dictionary knows no words.
    EXPECT_TRUE(word.Submit());
    EXPECT_EQ(play.level.progress.Moves().movesDone, 1);
    EXPECT_EQ(word.Word(), "");
    EXPECT_FALSE(play.At(0, 0).isLetterSelected);
}

TEST(LetterSelection, TellsEachChangeOnce) {
    struct Row : LevelListener {
        void WordChanged(WordChange change, std::string_view word) override {
            // Indexed by the value of WordChange, so the signs must follow the order of that enum.
            constexpr const char* names[] = {"+", "-", "x", "!"};
            heard += Text(names[static_cast<int>(change)], word, " ");
        }
        void WordDoesNotExist(std::string_view word) override { heard += Text("no ", word, " "); }
        std::string heard;
    } row;
    const LevelTemplate level = DrawLevel(board);
    TilePuzzleController running(StartOf(level, board), &row);
    running.StartGame();
    running.StartPlaying();
    while (!running.player.IsAwaited()) running.Tick();
    Tile& tile = *running.grid.GetTile({0, 0});
    tile.letter = 'c';
    running.word.Add(tile);
    running.word.Add(tile);
    running.word.AddJoker('a');
    running.word.SetLast('o');
    running.word.Remove(0);
    running.word.Remove(5);
    running.word.Clear();
    for (const char letter : {'x', 'y', 'z'}) running.word.AddJoker(letter);
    running.word.Submit();
    // The second add of the same tile and Remove(5) are silent. SetLast reports like an addition,
    // and a refused word is named before the selection is emptied.
    EXPECT_EQ(row.heard, "+c +ca +co -o x +x +xy +xyz no xyz ! ");
}
