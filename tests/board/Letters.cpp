/*
 * Follows letters from their making to the end of a word: how words are scored or refused, when
 * timed letters run out, which letters the supply deals and which hints the dictionary gives.
 * WithLetters puts letters into the bottom row, Word collects the first of them as a submission,
 * and Wait lets board time pass tick by tick.
 */
#include <gtest/gtest.h>

#include "board/BuiltInWords.h"
#include "tests/board/TestLevel.h"

namespace {

constexpr std::string_view board = "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG";

// The bottom row begins with these letters.
LevelTemplate WithLetters(std::string_view letters) {
    LevelTemplate level = DrawLevel(board);
    for (size_t x = 0; x < letters.size(); ++x) {
        level.placeHolders[x].startAsLetter["English"] = std::string(1, letters[x]);
    }
    return level;
}

std::vector<WordLetter> Word(Play& play, int length) {
    std::vector<WordLetter> word;
    for (int x = 0; x < length; ++x) word.push_back({&play.At(x, 0), play.At(x, 0).letter});
    return word;
}

void Wait(Play& play, double seconds) {
    for (int i = play.level.Ticks(seconds); i > 0; --i) play.level.Tick();
}

}  // namespace

TEST(Words, AnAcceptedOneScoresItsLettersAndLeaves) {
    LevelTemplate level = WithLetters("cat");
    level.objectives.push_back(
        {.type = LevelObjectiveType::FindSpecificWord, .targetValue = 1, .texts = {}, .text = "cat"});
    const WordsOf words{"cat"};
    Play play(StartOf(level, board, &words));
    ASSERT_TRUE(play.level.player.SubmitWord(Word(play, 3)));
    EXPECT_FALSE(play.level.player.SubmitWord(Word(play, 0)));
    // At rest this swap would match, as it puts G into columns 3 to 5 of the top row, but the
    // board is busy with the word.
    EXPECT_EQ(play.level.player.Swap({6, 7}, left), SwapResult::Unknown);
    play.Settle();
    // c counts 3, a and t 1 each, times 200: at least 1000. Matches among the tiles that fall in
    // may add more.
    EXPECT_TRUE(play.level.progress.Score() >= (3 + 1 + 1) * 200);
    EXPECT_EQ(play.level.progress.Moves().movesLeft, 29);
    EXPECT_TRUE(play.level.progress.objectives.AreAllMet());
    EXPECT_TRUE(Fits(play.BoardAt(TilePuzzleStateID::DropTiles),
                     "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB ...PRBCG"));
}

TEST(Words, ARefusedOneCostsAMoveAndNothingElse) {
    const LevelTemplate level = WithLetters("cat");
    const WordsOf words;
    Play play(StartOf(level, board, &words));
    const std::string before = Draw(play.level);
    EXPECT_FALSE(play.level.player.SubmitWord(Word(play, 2))) << "that is no word yet";
    // Submitting succeeds, as the word is long enough to be a move; that it is unknown shows only
    // afterwards, when the board is as before.
    ASSERT_TRUE(play.level.player.SubmitWord(Word(play, 3)));
    play.Settle();
    EXPECT_EQ(Draw(play.level), before);
    EXPECT_EQ(play.States(), "3 2 7 1");
    EXPECT_EQ(play.level.progress.Moves().movesLeft, 29);
}

TEST(TimedLetters, BreakOrTurnToStoneAtTheNextMove) {
    for (bool becomeBlockers : {false, true}) {
        SCOPED_TRACE(becomeBlockers);
        LevelTemplate level = WithLetters("q");
        level.areLettersTimed = true;
        level.timedLettersBecomeBlockers = becomeBlockers;
        level.numOfTiersForBlockers = 3;
        const WordsOf words;
        Play play(StartOf(level, board, &words));
        Wait(play, 19);
        EXPECT_FALSE(play.At(0, 0).isBlinking);
        ++play.level.timerPauses;
        // 19 seconds have run; the five that follow pass while the timers are paused and don't
        // count. Two more make 21, past the limit, and only then the letter blinks. timerPauses is
        // a counter, so each increase needs its decrease.
        Wait(play, 5);
        EXPECT_FALSE(play.At(0, 0).isBlinking);
        --play.level.timerPauses;
        Wait(play, 2);
        EXPECT_TRUE(play.At(0, 0).isBlinking);

        EXPECT_EQ(play.Swap({0, 7}, right), SwapResult::Failed);
        EXPECT_TRUE(play.At(0, 0).isBlinking);
        EXPECT_EQ(play.Swap({6, 7}, left), SwapResult::Succeeded);
        const PlaceHolder& cell = play.level.grid.GetPlaceHolder({0, 0});
        // As a blocker the cell has three tiers and no tile; otherwise the letter is gone, and
        // another tile may already lie there.
        EXPECT_EQ(cell.tiersLeft, becomeBlockers ? 3 : 0);
        EXPECT_EQ(cell.tile == nullptr, becomeBlockers);
        EXPECT_TRUE(!cell.tile || cell.tile->letter != 'q');
    }
}

TEST(TimedLetters, WaitUntilThePlayerMayBegin) {
    LevelTemplate level = WithLetters("q");
    level.areLettersTimed = true;
    const WordsOf words;
    TilePuzzleController running(StartOf(level, board, &words));
    running.StartGame();
    const Tile& letter = *running.grid.GetTile({0, 0});
    const auto wait = [&running](double seconds) {
        for (int i = 0; i < running.Ticks(seconds); ++i) running.Tick();
    };
    // 25 seconds would be enough to blink, but the time counts only from StartPlaying.
    wait(25);
    EXPECT_FALSE(letter.isBlinking);
    running.StartPlaying();
    wait(21);
    EXPECT_TRUE(letter.isBlinking);
}

TEST(TimedLetters, KeepStillOnceCancelled) {
    LevelTemplate level = WithLetters("q");
    level.areLettersTimed = true;
    const WordsOf words;
    Play play(StartOf(level, board, &words));
    Wait(play, 1);
    play.level.letters.CancelTimers();
    Wait(play, 30);
    EXPECT_FALSE(play.At(0, 0).isBlinking);
}

TEST(Multipliers, AreDrawnAndRaised) {
    LevelTemplate level = DrawLevel(board);
    LevelStart start{.level = &level};
    // All the weight lies on the third entry, so the multiplier drawn is certain to be 3.
    start.settings.multiplierLetterProbabilities = {0, 0, 1, 0};
    TilePuzzleController running(start);
    running.StartGame();
    Tile& tile = *running.grid.GetTile({0, 0});
    // Queueing a plain tile turns it into a letter, and that letter carries the multiplier drawn.
    running.QueueTileForDeletion(&tile);
    ASSERT_TRUE(tile.IsLetter());
    EXPECT_EQ(tile.multiplier, 3);
    running.letters.IncreaseMultipliers();
    EXPECT_EQ(tile.multiplier, 4);
}

TEST(Supply, DealsTheLettersThatObjectivesNeed) {
    LevelTemplate level = DrawLevel(board);
    level.objectives.push_back(
        {.type = LevelObjectiveType::FindSpecificWord, .targetValue = 1, .texts = {}, .text = "zq"});
    level.objectives.push_back(
        {.type = LevelObjectiveType::NumOfWordsWithLetter, .targetValue = 2, .texts = {}, .text = "e"});
    // The capital E applies to e as well, and zero bars the letter even though the second
    // objective asks for it.
    level.letterDistributionOverrides = {{"E", 0}, {"a", 5}};
    LevelSupply supply(level, "English", 1);
    std::string late;
    // So late in the level the letters of the word still to be found come first. Their order is
    // open, hence the sort.
    for (int i = 0; i < 2; ++i) late += supply.GetNextLetter(1);  // one move left of thirty
    std::ranges::sort(late);
    EXPECT_EQ(late, "qz");
    for (int i = 0; i < 86; ++i) EXPECT_NE(supply.GetNextLetter(30), 'e');
}

TEST(Words, TheThreeLetterHintIsTheBestKnownWordAndNeverARudeOne) {
    const BuiltInWords words(".", "English");
    // Each letter can be used once: "bee" needs both e of "ebxe", and "ebx" gives nothing.
    for (const auto& [letters, word] : std::vector<std::pair<std::string, std::string>>{
             {"xtca", "act"}, {"eb", ""}, {"ebx", ""}, {"ebxe", "bee"}, {"mcu", ""}}) {
        EXPECT_EQ(words.Get3LetterWordThatCanBeFormedWith(letters), word) << letters;
    }
    // A folder without a dictionary gives an object that refuses the word instead of failing.
    EXPECT_FALSE(BuiltInWords("nowhere", "English").IsWordValid("cat"));
}
