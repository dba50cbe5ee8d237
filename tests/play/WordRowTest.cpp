/*
 * Drives the row of chosen letters in a real level and looks at what it shows. Most tests put
 * tiles into the level's word, let some frames pass, and compare the letters on screen with that
 * word. Others post the messages by which the board speaks to the row and its buttons, such as an
 * accepted word or a power-up at work. The level is the keeper of the word and the row follows it,
 * so a check of positions needs frames first, while the length of the word can be asked at once.
 */
#include "play/word/WordInProgressManager.h"

#include <cmath>
#include <ranges>

#include "board/TilePuzzleController.h"
#include "board/WordJudge.h"
#include "core/messages/NotificationCenter.h"
#include "engine/input/TouchArea.h"
#include "engine/object/Template.h"
#include "play/board/LevelView.h"
#include "play/word/LetterRushFeedback.h"
#include "play/word/ProcessWordButton.h"
#include "player/levels/LevelsManager.h"
#include "tests/core/DrivenWorld.h"
#include "tests/play/AwaitPlayer.h"
#include "ui/text/Localization.h"

namespace {

// Accepts whatever letters the board happens to hold, so the tests need no dictionary and can take
// the first tiles they find.
struct AnyWord : WordJudge {
    bool IsWordValid(std::string_view) const override { return true; }
    std::string Get3LetterWordThatCanBeFormedWith(std::string_view) const override { return {}; }
};

class WordRowTest : public DrivenWorld {
  protected:
    // The level has to be there before the word display, and both before the launch, which the row
    // must hear of.
    WordRowTest() {
        Template::Make("play/Level")->SetActive(true);
        Object* word = Template::Make("play/hudWord");
        word->SetActive(true);
        row = word->GetInChildren<WordInProgressManager>();
        Launch();
    }

    // Works on a copy of the level, so the manager's own stays untouched. Without a tutorial
    // nothing interrupts the player, and AwaitPlayer returns control when the board is ready for
    // moves. Calling it a second time starts a new level in the same view.
    void Launch() const {
        LevelTemplate level = LevelsManager::Instance().GetLevel(8);
        level.tutorial = nullptr;
        level.isPrefilled = false;  // the opening fill makes letters
        // The judge is passed by address and therefore belongs to the fixture, which outlives this
        // call.
        LevelView::Current()->Launch({.level = &level, .language = "English", .words = &judge, .countsLetters = true});
        AwaitPlayer();
    }

    // Adds tiles straight to the level's word, without touches, then waits for the letters to
    // settle. A failed ASSERT in here leaves only this function, not the test that called it.
    void Select(std::size_t count) const {
        TilePuzzleController& level = *LevelView::CurrentLevel();
        const auto letters = level.grid.FindSelectableLetters();
        ASSERT_GE(letters.size(), count);
        for (const Tile* tile : letters | std::views::take(count)) level.word.Add(*tile);
        Frames(10);
    }
    // Finds only letters that hang below the row. Those flying home hang elsewhere on the screen
    // and are not counted.
    std::vector<LetterTileInProgress*> Shown() const { return row->Host().GetAllInChildren<LetterTileInProgress>(); }

    AnyWord judge;
    WordInProgressManager* row = nullptr;
};

TEST_F(WordRowTest, ATapTakesALetterBackAndTheOthersMoveUp) {
    Select(4);
    // Of the letters 0 to 3 the second is taken out. The others must be numbered 0 to 2 again and
    // stand where a word of three has its places, not where they stood among four.
    Shown()[1]->OnClick();
    Frames(10);
    ASSERT_EQ(Shown().size(), 3u);
    for (int i = 0; i < 3; ++i) {
        const LetterTileInProgress& letter = *Shown()[static_cast<std::size_t>(i)];
        EXPECT_EQ(letter.letterIndex, i);
        EXPECT_NEAR(letter.Host().Position().x, WordInProgressManager::PlaceOf(i, 3, Localization::ReadsFromTheRight()),
                    0.1f);
    }
}

TEST_F(WordRowTest, AnEmptyOneLetsTouchesThrough) {
    const auto* area = row->Host().Get<TouchArea>();
    Frames(1);
    // With no letters the row does not listen for touches, so they reach what lies beneath it. The
    // first letter turns it on.
    EXPECT_FALSE(area->IsRunning());
    Select(1);
    EXPECT_TRUE(area->IsRunning());
}

TEST_F(WordRowTest, ALongWordFitsBetweenItsButtonsAndStaysReadable) {
    Select(15);
    Frames(10);
    EXPECT_GT(row->Host().Scale().x, 0.6f);
    // Positions are the centres of letters, so half a letter is kept free at each end. If the
    // width were 600, a letter 100 and the scale 0.7, centres could go as far as (600 - 70) / 2 =
    // 265.
    const float edge = (row->maxWidth - WordInProgressManager::LETTER_OFFSET * row->Host().Scale().x) / 2;
    for (const auto& letter : Shown()) {
        EXPECT_LE(std::abs(letter->Host().Position().x * row->Host().Scale().x), edge + 0.1f) << letter->letterIndex;
    }
}

TEST_F(WordRowTest, AnAcceptedWordFliesHomeAndShowsWhatItWon) {
    Select(3);
    NotificationCenter::Post(NotificationType::PreWordMatched, std::string_view("abc"));
    // The word is over for the game at once, though its letters are still on their way.
    EXPECT_EQ(row->CurrentWordLength(), 0);
    const auto* feedback = row->Host().GetInChildren<LetterRushFeedback>();
    ASSERT_TRUE(feedback);
    // The level was launched with countsLetters, and three letters were accepted.
    EXPECT_EQ(feedback->label->text, "+3");
    Frames(30);
    EXPECT_TRUE(Shown().empty());
    EXPECT_FALSE(row->Host().GetInChildren<LetterRushFeedback>());
}

TEST_F(WordRowTest, NothingOfAWordHangsOverTheNextLevel) {
    Select(3);
    LevelView::CurrentLevel()->word.Submit();
    Frames(2);
    // Letters on their way home leave the row, so they are looked for below the view's parent.
    Object& screen = *LevelView::Current()->Host().Parent();
    const auto inFlight = [&screen] { return screen.GetAllInChildren<LetterTileInProgress>().size(); };
    ASSERT_EQ(inFlight(), 3u);
    // Switching the screen off interrupts the flight halfway. The new launch has to clear the
    // letters itself, as their flight will not end to do it.
    screen.SetActive(false);  // the player leaves at once
    screen.SetActive(true);
    Launch();
    EXPECT_EQ(inFlight(), 0u);
    EXPECT_FALSE(row->Host().GetInChildren<LetterRushFeedback>());
}

TEST_F(WordRowTest, ShowsJokersAsTheLevelKeepsThem) {
    Select(1);
    LetterSelection& word = LevelView::CurrentLevel()->word;
    // With x as the first tile the word goes from x to x, e, s; then the last letter becomes t,
    // and removing index 1 leaves x, t. The row must show this final state and still know the t as
    // a joker.
    for (const char letter : {'e', 's'}) word.AddJoker(letter);
    word.SetLast('t');
    word.Remove(1);
    Frames(10);
    ASSERT_EQ(Shown().size(), 2u);
    EXPECT_TRUE(Shown()[1]->IsJoker());
    EXPECT_EQ(Shown()[1]->Letter().letter, 't');
}

TEST_F(WordRowTest, APowerUpAtWorkKeepsTheWordAsItIs) {
    Select(3);
    // While selection is off a tap on a letter is ignored. The same tap works again as soon as
    // selection is back, so the lock leaves no trace.
    NotificationCenter::Post(NotificationType::EnableLetterSelection, false);
    Shown()[0]->OnClick();
    EXPECT_EQ(row->CurrentWordLength(), 3);
    NotificationCenter::Post(NotificationType::EnableLetterSelection, true);
    Shown()[0]->OnClick();
    EXPECT_EQ(row->CurrentWordLength(), 2);
}

TEST_F(WordRowTest, CanBeConfirmedOnlyWhileTheBoardTakesIt) {
    using enum NotificationType;
    const auto* buttons = row->Host().Parent()->GetInChildren<ProcessWordButton>();
    // The buttons follow a message by a frame, so one has to pass before they are asked.
    const auto isShownAfter = [buttons](NotificationType message) {
        NotificationCenter::Post(message);
        Frames(1);
        return buttons->IsShown();
    };
    // Two letters are too short to confirm and three are enough. The message alone decides this;
    // no tiles are selected here.
    NotificationCenter::Post(WordBeingBuiltUpdate, std::string_view("ab"));
    Frames(1);
    EXPECT_FALSE(buttons->IsShown());
    NotificationCenter::Post(WordBeingBuiltUpdate, std::string_view("abc"));
    Frames(1);
    EXPECT_TRUE(buttons->IsShown());
    EXPECT_FALSE(isShownAfter(ClickedOnInGamePowerUp));
    EXPECT_TRUE(isShownAfter(FinishedInGamePowerUp));
    EXPECT_FALSE(isShownAfter(ShakeOffTiles)) << "the level is over";
    EXPECT_EQ(row->CurrentWordLength(), 0);

    // The end of the level hid the buttons. The word is announced again so that only the swap
    // below can be what hides them.
    NotificationCenter::Post(WordBeingBuiltUpdate, std::string_view("abc"));
    TilePuzzleController& level = *LevelView::Current()->Level();
    // The hint is a swap that the board is sure to accept, which starts matching and keeps it
    // busy.
    const auto hint = level.matcher.GetHint();
    ASSERT_TRUE(hint);
    level.player.Swap(hint->holder, hint->direction);
    Frames(1);
    EXPECT_FALSE(buttons->IsShown()) << "the board is busy";
}

TEST_F(WordRowTest, GoldenLettersCountWhileTheirWordIsAccepted) {
    struct Challenge {
        // Listens to the same message as the row and asks during it, the moment at which golden
        // letters must still be countable.
        Challenge() { NotificationCenter::AddListener({this, &Challenge::Count}, NotificationType::PreWordMatched); }
        ~Challenge() { NotificationCenter::RemoveReceiver(this); }
        void Count() { golden = WordInProgressManager::NumOfGoldenTilesInCurrentWord(); }
        // Remains -1 if the message never comes, which differs from a word without golden letters.
        int golden = -1;
    } challenge;
    TilePuzzleController& level = *LevelView::Current()->Level();
    std::vector<WordLetter> word;
    // The word is built by hand and given to the player directly, so the count must come from the
    // submitted tiles and not from letters shown in the row.
    for (Tile* tile : level.grid.FindSelectableLetters() | std::views::take(3)) word.push_back({tile, tile->letter});
    ASSERT_EQ(word.size(), 3u);
    word[1].tile->isGolden = true;
    level.player.SubmitWord(word);
    EXPECT_EQ(challenge.golden, 1);
}

}  // namespace

// The place is (index - (count - 1) / 2) letters from the middle, with the sign turned round for
// languages read from the right. Index 0 of 4 gives -1.5 letters, and index 0 of 3 from the right
// gives +1.
TEST(WordRow, IsCentredAndStartsWhereItsLanguageStartsToRead) {
    using Row = WordInProgressManager;
    EXPECT_FLOAT_EQ(Row::PlaceOf(0, 3, true), Row::LETTER_OFFSET);
    EXPECT_FLOAT_EQ(Row::PlaceOf(2, 3, true), -Row::LETTER_OFFSET);
    EXPECT_FLOAT_EQ(Row::PlaceOf(0, 4, false), -1.5f * Row::LETTER_OFFSET);
    EXPECT_FLOAT_EQ(Row::PlaceOf(3, 4, false), 1.5f * Row::LETTER_OFFSET);
}
