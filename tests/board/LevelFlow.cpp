/*
 * Follows whole levels through their states: shuffling, loss, the bonus after a win, the offer to
 * continue, held transitions, boosts and a lesson. Where the start or the end itself matters, a
 * test runs a TilePuzzleController, calls StartGame and ticks on by hand; Play serves where the
 * board may come to rest first. Watcher records what the level reports on the way, and
 * ending.Result says how it closed.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "core/messages/NotificationType.h"
#include "tests/board/TestLevel.h"

namespace {

// The one difference to the next board is the top row: here moving {6, 7} to the left gives G in
// columns 3 to 5.
constexpr std::string_view board = "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG";
// The same six colours repeat with a shift in each row, so that no swap makes three in a line.
constexpr std::string_view still = "RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG";
const AnyWord anyWord;

// Follows a level that comes to no rest of its own at the start.
struct Watcher : LevelListener {
    void EnteredState(TilePuzzleStateID state) override { states.push_back(state); }
    void Reached(LevelMoment moment) override { moments.push_back(moment); }
    void LevelEnded(const LevelResult&) override { ++ends; }
    int CountOf(TilePuzzleStateID state) const { return static_cast<int>(std::ranges::count(states, state)); }
    bool Saw(LevelMoment moment) const { return std::ranges::find(moments, moment) != moments.end(); }

    std::vector<TilePuzzleStateID> states;
    std::vector<LevelMoment> moments;
    int ends = 0;
};

}  // namespace

TEST(LevelFlow, ABoardWithoutAMoveIsShuffledWithTheSameTiles) {
    const LevelTemplate level = DrawLevel(still);
    Watcher watcher;
    const WordsOf words;
    TilePuzzleController running(StartOf(level, still, &words), &watcher);
    running.StartGame();
    running.StartPlaying();
    std::string before = Draw(running);
    while (running.CurrentStateID() == TilePuzzleStateID::ShuffleTiles) running.Tick();
    std::string after = Draw(running);
    EXPECT_NE(after, before);
    // Sorted, the drawings show only which tiles there are, so a shuffle that lost, added or
    // recoloured one would make them differ.
    std::ranges::sort(before);
    std::ranges::sort(after);
    EXPECT_EQ(after, before);
    EXPECT_EQ(watcher.CountOf(TilePuzzleStateID::ShuffleTiles), 1);
    EXPECT_TRUE(watcher.Saw(LevelMoment::Shuffling));
    Settle(running);
    EXPECT_TRUE(running.matcher.GetHint());
    // Each pause taken on the way must be given back, or timed letters would stand still from here
    // on.
    EXPECT_EQ(running.timerPauses, 0);
}

TEST(LevelFlow, WithoutThreeOfAColourTheLevelIsLost) {
    // Four colours with two tiles each: no shuffle can bring three together, so the level ends.
    constexpr std::string_view few = "xxxxxxxx xxxxxxxx xxxxxxxx xxxxxxxx xxxxxxxx xxxxxxxx xxxxxxxx RBCGRBCG";
    const LevelTemplate level = DrawLevel(few);
    Watcher watcher;
    const WordsOf words;
    TilePuzzleController running(StartOf(level, few, &words), &watcher);
    running.StartGame();
    Settle(running);
    ASSERT_TRUE(running.ending.Result());
    EXPECT_FALSE(running.ending.Result()->won);
    EXPECT_TRUE(watcher.Saw(LevelMoment::NoMorePossibleMoves));
}

TEST(LevelFlow, WhatIsLeftTurnsIntoScoreBeforeTheWin) {
    LevelTemplate level = DrawLevel(board);
    level.bronzeThreshold = 300;
    level.numOfMoves = 5;
    Watcher watcher;
    TilePuzzleController running(StartOf(level, board, &anyWord), &watcher);
    running.StartGame();
    // The match of three G brings the 300 points for bronze with four of the five moves unused.
    running.player.Swap({6, 7}, left);
    while (running.CurrentStateID() != TilePuzzleStateID::MovesLeftState) running.Tick();
    const Tile& letter = *running.grid.FindSelectableLetters().front();
    EXPECT_FALSE(running.player.IsLetterSelectable(letter.currentHolder->gridCoord)) << "it belongs to the bonus";
    Settle(running);
    ASSERT_TRUE(running.ending.Result());
    EXPECT_TRUE(running.ending.Result()->won);
    EXPECT_LE(running.ending.Result()->movesLeft, 0);
    EXPECT_EQ(running.ending.Result()->stars, StarType::Gold);
    EXPECT_EQ(running.ending.Result()->movesDone, 1);
    EXPECT_GE(running.ending.Result()->scoreBeforeBonus, 300);
    // Four unused moves must bring more than 250 each on average, 1000 in all, on top of the score
    // at the win.
    EXPECT_GT(running.progress.Score(), running.ending.Result()->scoreBeforeBonus + 4 * 250);
    EXPECT_EQ(running.grid.GetNumOfLettersOnBoard(), 0);
    EXPECT_EQ(watcher.states.back(), TilePuzzleStateID::GameWinState);
    EXPECT_EQ(watcher.ends, 1);
}

TEST(LevelFlow, MovesLeftOnABoardWithoutTilesForThemAreSpent) {
    constexpr std::string_view few = "xxxxxxxx xxxxxxxx xxxxxxxx xxxxxxxx xxxxxxxx xxxxxxxx xxxxxxxx RRGRxxxx";
    LevelTemplate level = DrawLevel(few);
    // A threshold of zero wins at once, with 30 moves left and four tiles to spend them on. Moves
    // that find no tile are written off, otherwise the bonus would have no end.
    level.bronzeThreshold = 0;
    for (int x = 0; x < 4; ++x) level.placeHolders[x].startAsLetter["English"] = "a";
    TilePuzzleController running(StartOf(level, few, &anyWord));
    running.StartGame();
    Settle(running);
    ASSERT_TRUE(running.ending.Result());
    EXPECT_TRUE(running.ending.Result()->won);
    EXPECT_EQ(running.ending.Result()->movesLeft, 0);
}

TEST(LevelFlow, TheContinueOfferGivesMovesOrEndsTheLevel) {
    LevelTemplate level = DrawLevel(board);
    level.numOfMoves = 1;
    TilePuzzleController running(StartOf(level, board, &anyWord));
    running.StartGame();
    running.player.Swap({6, 7}, left);
    // The limit ends the loop if no offer is made, so the test fails instead of hanging.
    for (int i = 0; i < 3000 && !running.ending.IsOfferingToContinue(); ++i) running.Tick();
    ASSERT_TRUE(running.ending.IsOfferingToContinue());
    EXPECT_FALSE(running.player.IsAwaited());
    running.ending.ContinueWith(5);
    EXPECT_TRUE(running.player.IsAwaited());
    EXPECT_EQ(running.progress.Moves().movesLeft, 5);
    running.ending.GiveUp();  // no offer is open any more
    EXPECT_TRUE(running.player.IsAwaited());
}

TEST(LevelFlow, TransitionsWaitForEffectsButNotForEver) {
    const LevelTemplate level = DrawLevel(board);
    Play play(StartOf(level, board, &anyWord));
    BoardStateMachine& machine = play.level.machine;
    {
        // Each hold counts by itself. Releasing the first leaves the second, so the wanted
        // transition waits; the end of the block destroys the second, and the machine moves on at
        // once, without a tick.
        auto first = machine.HoldTransitions();
        auto second = machine.HoldTransitions();
        machine.SetTransition(TilePuzzleTransition::RemovedTiles);
        first.Release();
        EXPECT_EQ(play.level.CurrentStateID(), TilePuzzleStateID::Idle);
    }
    EXPECT_EQ(play.level.CurrentStateID(), TilePuzzleStateID::DropTiles);
    play.Settle();

    auto forgotten = machine.HoldTransitions();
    machine.SetTransition(TilePuzzleTransition::RemovedTiles);
    // 4.9 seconds are within the time a hold may last; ten ticks later it is over. A forgotten
    // hold therefore delays the level but can't stop it.
    for (int i = 0; i < play.level.Ticks(4.9); ++i) play.level.Tick();
    EXPECT_EQ(play.level.CurrentStateID(), TilePuzzleStateID::Idle);
    for (int i = 0; i < 10; ++i) play.level.Tick();
    EXPECT_FALSE(machine.IsHeld());
    // Releasing a hold that has already run out must change nothing, and the board must still take
    // a swap afterwards.
    forgotten.Release();
    EXPECT_FALSE(machine.IsHeld());
    play.Settle();
    EXPECT_EQ(play.Swap({6, 7}, left), SwapResult::Succeeded);
}

TEST(LevelFlow, StartBoostsComeWhenPlayBegins) {
    using Item = VorlandexInventoryItem;
    LevelTemplate level = DrawLevel(board);
    level.placeHolders[0].placeHolderType = PlaceHolderType::Blocker;
    LevelStart start = StartOf(level, board, &anyWord);
    start.boosts = {Item::beginWithGem, Item::beginWithBomb, Item::beginWithAdditionalMoves,
                    Item::beginWithRemoveAllBlockers};
    start.winStreakBoosts = {Item::beginWithStriped};
    TilePuzzleController running(start);
    running.StartGame();
    EXPECT_EQ(running.grid.GetSpecialTileCount(), 0);
    running.StartPlaying();
    // The second call must do nothing: three special tiles, not six, and 30 + 5 moves, not 40.
    running.StartPlaying();
    EXPECT_EQ(running.grid.GetSpecialTileCount(), 3);
    EXPECT_EQ(running.progress.Moves().movesLeft, 35);
    Settle(running);
    EXPECT_EQ(running.grid.GetPlaceHolder({0, 0}).tiersLeft, 0);
}

TEST(LevelFlow, ObjectivesCountTheWordsTheyMean) {
    struct Case {
        LevelObjectiveType type;
        const char* text;
        const char* counted;
        const char* ignored;
    };
    // "ee" asks for two e, which "ten" lacks; "ae" takes its letters in any order, as in "tea"; a
    // single letter is enough by itself. A specific word must match whole, so "teas" does not
    // count as "tea".
    const Case cases[] = {
        {LevelObjectiveType::NumOfWordsWithLetter, "e", "tea", "cat"},
        {LevelObjectiveType::NumOfWordsStartingWithLetter, "t", "tea", "eat"},
        {LevelObjectiveType::FindSpecificWord, "tea", "tea", "teas"},
        {LevelObjectiveType::NumOfWordsWithTwoLetters, "ee", "tree", "ten"},
        {LevelObjectiveType::NumOfWordsWithTwoLetters, "ae", "tea", "ten"},
        {LevelObjectiveType::NumOfWordsWithTwoLetters, "a", "tea", "ten"},
        {LevelObjectiveType::NumOfXLetterWords, "", "tree", "ten"},
    };
    for (const Case& expected : cases) {
        SCOPED_TRACE(expected.counted);
        // Length 4 is set for all cases but decides just the last; "tea" counts elsewhere with its
        // three letters.
        const LevelObjective objective{.type = expected.type, .wordLength = 4, .texts = {}, .text = expected.text};
        EXPECT_TRUE(LevelObjectives::DoesWordCount(objective, expected.counted));
        EXPECT_FALSE(LevelObjectives::DoesWordCount(objective, expected.ignored));
    }
}

TEST(LevelFlow, ProgressStopsAtTheMostItCanHold) {
    const LevelObjective objective{
        .type = LevelObjectiveType::RemoveColouredTiles, .targetValue = 255, .texts = {}, .text = {}};
    LevelListener nobody;
    LevelObjectives objectives(std::span(&objective, 1), nobody);
    // 300 exceeds the target of 255 and also a byte: a count that wrapped at 256 would stand at
    // 44, and the objective would seem unmet.
    for (int i = 0; i < 300; ++i) objectives.CountRemovedTile(TileColor::Red);
    EXPECT_TRUE(objectives.AreAllMet());
}

TEST(LevelFlow, ATutorialTakesOnlyWhatItAsksForAndHoldsBoostsBack) {
    using enum NotificationType;
    // The first step takes one swipe; the second ends as soon as the word being built becomes the
    // wanted one, before it is submitted.
    LevelTutorial lesson{.steps = {{.actionType = TutorialStep::ActionType::Swipe,
                                    .swipeFrom = {6, 7},
                                    .swipeTo = {5, 7},
                                    .endsOn = {SuccessfulTileSwap}},
                                   {.actionType = TutorialStep::ActionType::SelectLetters,
                                    .highlightTiles = {{3, 7}, {4, 7}, {5, 7}},
                                    .endsOn = {WordBeingBuiltUpdate}}}};
    lesson.characterBuffer["English"] = "cat";
    LevelTemplate level = DrawLevel(board);
    level.tutorial = &lesson;
    LevelStart start = StartOf(level, board, &anyWord);
    start.boosts = {VorlandexInventoryItem::beginWithAdditionalMoves};
    Play play(start);
    const auto pass = [&play] {
        for (int i = 0; i < 30; ++i) play.level.Tick();
    };
    const auto hint = play.level.matcher.GetHint();
    EXPECT_EQ(play.Swap(hint->holder, hint->direction), SwapResult::Unknown);  // it hasn't begun
    pass();
    EXPECT_EQ(play.Swap({6, 7}, {0, -1}), SwapResult::Unknown);
    EXPECT_EQ(play.Swap({6, 7}, left), SwapResult::Succeeded);
    EXPECT_TRUE(Fits(play.BoardAt(TilePuzzleStateID::DropTiles),
                     "???cat?? ???????? ???????? ???????? ???????? ???????? ???????? ????????"));
    pass();

    // Each digit is a column of the top row: "354" picks c, t, a.
    const auto spell = [&play](std::string_view columns) {
        for (const char column : columns) play.level.word.Add(play.At(column - '0', 7));
        return play.level.word.Submit();
    };
    EXPECT_TRUE(spell("354"));  // "cta": refused, though the dictionary takes any word, and free
    pass();
    // One move went to the swap and none to the refused word. The boost's five moves are held back
    // until the lesson ends, when 29 becomes 34.
    EXPECT_EQ(play.level.progress.Moves().movesLeft, 29);
    for (const int column : {3, 4, 5}) play.level.word.Add(play.At(column, 7));
    pass();
    EXPECT_FALSE(play.level.tutorial.IsRunning());
    EXPECT_EQ(play.level.progress.Moves().movesLeft, 34);
    EXPECT_TRUE(play.level.word.Submit());
}

TEST(LevelFlow, ASpecialTileNeverStartsAsALetter) {
    constexpr std::string_view withBomb = "RBCGGPGB CGYPRBCG YPRBCGYP RBCGYPRB CGYPRBCG YPRBCGYP RBCGYPRB *GYPRBCG";
    LevelTemplate level = DrawLevel(withBomb);
    level.bronzeThreshold = 0;  // won at once: the super bomb must go off and leave
    // The super bomb keeps its kind in spite of this entry; as a plain letter it could not go off
    // and be counted below.
    level.placeHolders[0].startAsLetter["English"] = "q";
    TilePuzzleController running(StartOf(level, withBomb, &anyWord));
    running.StartGame();
    Settle(running);
    ASSERT_TRUE(running.ending.Result());
    EXPECT_EQ(running.progress.statistics.GetStatsFor(StatType::Gem), 1);
}
