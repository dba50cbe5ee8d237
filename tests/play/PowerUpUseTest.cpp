/*
 * Takes power-ups from the tap on their button to the moment they are paid for. A tap begins the
 * use, a cell or letter may have to be picked, and the help message brings the action that
 * confirms it, which the fixture keeps and calls in the player's place. Cancelling, pausing,
 * skipping a lesson or ending the level can come in between, and the inventory shows whether
 * anything was spent. Jokers differ: they are paid when their word is matched, and a lesson can
 * lend one to a player who has none.
 */
#include "play/powerups/PowerUpUse.h"

#include <chrono>

#include "board/TilePuzzleController.h"
#include "board/words/DawgBuilder.h"
#include "core/messages/NotificationCenter.h"
#include "engine/object/Template.h"
#include "play/board/LevelView.h"
#include "play/launch/GamePause.h"
#include "play/lessons/TutorialManager.h"
#include "play/powerups/InGamePowerUp.h"
#include "play/powerups/LetterForJoker.h"
#include "play/powerups/LetterForJokerSelector.h"
#include "play/powerups/UINewPowerupDialog.h"
#include "player/levels/LevelsManager.h"
#include "player/words/WordMatcher.h"
#include "ports/MessagePayloads.h"
#include "tests/FramesUntil.h"
#include "tests/play/AwaitPlayer.h"
#include "tests/player/PlayerTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

namespace {

using enum NotificationType;
using Item = VorlandexInventoryItem;

class PowerUpUseTest : public PlayerTest {
  protected:
    // The listeners are in place before the level starts, so no help message is missed. The board
    // is opened to the player and at rest when a test begins.
    PowerUpUseTest() {
        Object::Create("words").Add<WordMatcher>();
        Template::Make("play/Level")->SetActive(true);
        buttons = Template::Make("play/hudPowerUps");
        buttons->SetActive(true);
        Template::Make("play/hudPowerUpUse")->SetActive(true);
        NotificationCenter::AddListener({this, &PowerUpUseTest::OnHelp}, ShowHelpForPowerUp);
        NotificationCenter::AddListener({this, &PowerUpUseTest::OnMoreNeeded}, NeedsToBuyPowerUpPack);
        for (const Item item : {Item::joker, Item::removeSingleTilePowerUp}) {
            // Brings the stock to exactly 2 whatever the player began with: from 0 it adds 2, from
            // 5 it adds -3. The counts expected in the tests rest on this.
            inventory->AddToItem("test", item, 2 - inventory->GetItemCount(item));
        }
        LevelTemplate level = LevelsManager::Instance().GetLevel(6);
        level.tutorial = nullptr;
        LevelView::Current()->Launch({.level = &level, .language = "English"});
        NotificationCenter::Post(PlayerStartedPlaying);
        AwaitPlayer();
    }
    ~PowerUpUseTest() override { NotificationCenter::RemoveReceiver(this); }

    static TilePuzzleController& Level() { return *LevelView::Current()->Level(); }
    // The action stays here after it was used or cancelled, so call it only after a new help
    // message has replaced it.
    void OnHelp(const Notification& note) { confirm = note.Get<InGamePowerUpInstructionInfo>().confirmAction; }
    void OnMoreNeeded(const Notification& note) { wanted = note.Get<Item>(); }

    ::InGamePowerUp& ButtonOf(Item item) const {
        // A button can exist and be switched off, so the item alone isn't enough. The exception
        // ends the test at once, since there is no button to return.
        for (auto* button : buttons->GetAllInChildren<::InGamePowerUp>()) {
            if (button->PowerUp() == item && button->Host().IsActive()) return *button;
        }
        throw std::runtime_error("no such button");
    }
    // Unlike the other launches this one keeps the lesson. Its assertion leaves this helper alone,
    // not the test.
    static void LaunchWithLesson(int levelNumber) {
        const LevelTemplate level = LevelsManager::Instance().GetLevel(levelNumber - 1);
        ASSERT_TRUE(level.tutorial);
        LevelView::Current()->Launch({.level = &level, .language = "English"});
        NotificationCenter::Post(PlayerStartedPlaying);
        AwaitPlayer();
    }
    // The player has none of his own; the lesson ends with the letter in the word.
    void SpellWithLentJoker() {
        // Takes away what the constructor gave, so the joker in the word can only be the lent one.
        inventory->AddToItem("test", Item::joker, -inventory->GetItemCount(Item::joker));
        LaunchWithLesson(23);
        ASSERT_TRUE(PowerUpUse::Current()->Begin(Item::joker));
        PickJokerLetter();
        Level().tutorial.Finish();
    }
    // Picks the first coloured tile.
    int PickTile() {
        for (PlaceHolder& cell : Level().grid.Board()) {
            // Passes over empty cells, letters, specials and chained tiles. The id is read a frame
            // after the message, when the tile is still there because nothing has been confirmed.
            // Without a fitting tile the result is -1.
            if (!cell.tile || cell.tile->IsLetter() || cell.tile->IsSpecial() || cell.isChained) continue;
            NotificationCenter::Post(SelectedTileForPowerUp, &cell);
            Frames(1);
            return cell.tile->id;
        }
        return -1;
    }
    // Takes the whole way of one joker, from the button to the letter e in the word.
    void AddJoker() {
        ButtonOf(Item::joker).OnClick();
        PickJokerLetter();
        confirm();
        Frames(1);
    }
    static void PickJokerLetter() {
        auto& letter = Object::Create("letter").Add<LetterForJoker>();
        // The two labels are set before SetLetter, so they are there when the letter is written.
        letter.label = Object::Create("label").Add<Label>();
        letter.points = Object::Create("points").Add<Label>();
        letter.SetLetter('e');
        letter.OnClick();
        Frames(1);
    }

    Object* buttons = nullptr;
    std::function<void()> confirm;
    std::optional<Item> wanted;
};

TEST_F(PowerUpUseTest, IsSpentOnlyWhenConfirmed) {
    ::InGamePowerUp& hammer = ButtonOf(Item::removeSingleTilePowerUp);
    hammer.OnClick();
    // The tap alone offers nothing to confirm, since the hammer first needs a tile.
    EXPECT_FALSE(confirm);
    PickTile();
    ASSERT_TRUE(confirm);
    NotificationCenter::Post(CancelledPowerUp);
    Frames(1);
    EXPECT_FALSE(PowerUpUse::Current()->IsRunning());
    EXPECT_EQ(inventory->GetItemCount(Item::removeSingleTilePowerUp), 2);

    hammer.OnClick();
    const int removed = PickTile();
    confirm();
    Frames(20);
    // Other tiles may have fallen into the cell by now, so the removed one is looked for by its id
    // on the whole board.
    for (const PlaceHolder& cell : Level().grid.Board()) EXPECT_FALSE(cell.tile && cell.tile->id == removed);
    EXPECT_EQ(inventory->GetItemCount(Item::removeSingleTilePowerUp), 1);
}

// The use begins and is confirmed but finds nothing to work on, so it ends without being paid for.
// A player with none gets 1 and must still have 1 afterwards.
TEST_F(PowerUpUseTest, IsKeptWhereThereIsNothingToUseItOn) {
    for (const Item item :
         {Item::increaseMultipliersPowerUp, Item::freezeTimedLettersPowerUp, Item::removeAllBlockersPowerUp}) {
        const int before = inventory->GetItemCount(item) + 1;
        inventory->AddToItem("test", item, 1);
        ASSERT_TRUE(PowerUpUse::Current()->Begin(item));
        confirm();
        Frames(1);
        EXPECT_FALSE(PowerUpUse::Current()->IsRunning());
        EXPECT_EQ(inventory->GetItemCount(item), before) << NameOf(item);
    }
}

// Taps made while tiles move are not refused, but they don't queue up either: of hammer, joker and
// hammer, one hammer opens once the board rests. The hint is read before both swaps, so it relies
// on the first one leaving the board as it was.
TEST_F(PowerUpUseTest, OfThoseTappedWhileTilesMoveTheLastOpens) {
    const auto hint = Level().matcher.GetHint();
    ASSERT_TRUE(hint);
    const TileHintInfo wrong{{3, 1}, {1, 0}};
    for (const TileHintInfo& swap : {wrong, *hint}) {
        ASSERT_NE(Level().player.Swap(swap.holder, swap.direction), SwapResult::Unknown);
        ButtonOf(Item::removeSingleTilePowerUp).OnClick();
        ButtonOf(Item::joker).OnClick();
        ButtonOf(Item::removeSingleTilePowerUp).OnClick();
        EXPECT_FALSE(PowerUpUse::Current()->IsRunning());
        for (int i = 0; i < 300 && !PowerUpUse::Current()->IsRunning(); ++i) Frames(1);
        EXPECT_TRUE(PowerUpUse::Current()->IsUsing(Item::removeSingleTilePowerUp));
        NotificationCenter::Post(CancelledPowerUp);
        Frames(1);
    }
}

TEST_F(PowerUpUseTest, TappedAsADialogStopsTheGameItOpensAfterIt) {
    {
        // The pause lasts as long as this object, so the closing brace ends it. The tap made in
        // between must be kept, and a single frame later the joker is open.
        const GamePause::Scope pause("test");
        ButtonOf(Item::joker).OnClick();
        Frames(5);
        EXPECT_FALSE(PowerUpUse::Current()->IsRunning());
    }
    Frames(1);
    EXPECT_TRUE(PowerUpUse::Current()->IsUsing(Item::joker));
}

// Puts a letter into the pocket, where it costs the power-up at once, and later from the pocket
// into a word. The level is launched again because the pocket must be among its power-ups.
TEST_F(PowerUpUseTest, AKeptLetterWaitsForItsWord) {
    LevelTemplate level = LevelsManager::Instance().GetLevel(6);
    level.tutorial = nullptr;
    level.inGamePowerUps = {Item::letterSlotPowerUp};
    LevelView::Current()->Launch({.level = &level, .language = "English"});
    NotificationCenter::Post(PlayerStartedPlaying);
    // The frame comes first so that a change just asked for can start; otherwise the wait might
    // end on the rest from before it.
    const auto rest = [] {
        Frames(1);
        AwaitPlayer();
    };
    rest();
    inventory->AddToItem("test", Item::letterSlotPowerUp, 1);
    PlaceHolder& cell = *Level().grid.GetTilePlaceHolder({3, 1});
    Level().letters.ConvertToLetter(*cell.tile, 'q');
    cell.tile->isConvertedToLetterJustNow = false;
    // The cell is filled again once the letter has left, so the id tells the old tile from the new
    // one.
    const int id = cell.tile->id;

    ::InGamePowerUp& pocket = ButtonOf(Item::letterSlotPowerUp);
    pocket.OnClick();
    NotificationCenter::Post(SelectedTileForPowerUp, &cell);
    Frames(20);
    rest();
    const PowerUpUse& use = *PowerUpUse::Current();
    EXPECT_EQ(use.KeptLetter(), 'q');
    EXPECT_FALSE(cell.tile && cell.tile->id == id);
    EXPECT_EQ(inventory->GetItemCount(Item::letterSlotPowerUp), 0);

    // The second tap must not add the letter again: the word stays "q" and the pocket has no
    // letter to show.
    pocket.OnClick();
    pocket.OnClick();
    EXPECT_EQ(Level().word.Word(), "q");
    EXPECT_EQ(use.KeptLetter(), 0);
    NotificationCenter::Post(PreWordMatched);
    EXPECT_FALSE(use.IsKeepingLetter());
}

TEST_F(PowerUpUseTest, HintsWaitUntilItIsOver) {
    struct Hints : LevelListener {
        void HintShown(std::span<const Tile* const>) override { ++shown; }
        int shown = 0;
    } hints;
    LevelView::Current()->Listeners().Add(hints);
    ButtonOf(Item::removeSingleTilePowerUp).OnClick();
    // Twelve seconds of play pass without a hint while the hammer is out. After the cancel four
    // seconds are enough for exactly one, so hints were held back and not lost.
    Frames(120, 1.0 / 10);
    EXPECT_EQ(hints.shown, 0);
    NotificationCenter::Post(CancelledPowerUp);
    Frames(40, 1.0 / 10);
    EXPECT_EQ(hints.shown, 1);
    LevelView::Current()->Listeners().Remove(hints);
}

// Follows the count of timer pauses. It is 1 while the search asks for an answer and 0 after a
// cancel. After a confirmed search it is still 1, not 2, because the found word stands ready, and
// it falls to 0 when that word is submitted or cleared.
TEST_F(PowerUpUseTest, TheLettersTimeWaitsForTheAnswerAndForTheWordThatWasFound) {
    WordMatcher& matcher = *WordMatcher::Instance();
    matcher.UpdateFrom(BuildDawgFile({"cat"}), {});
    // The new word list isn't ready at once, so frames run until the matcher knows the word.
    ASSERT_TRUE(FramesUntil([&] { return matcher.IsWordValid("cat"); }, 0.1));
    std::string_view missing = "cat";
    for (PlaceHolder& cell : Level().grid.Board()) {
        // Turns the first three fitting tiles into c, a and t. The check for empty must come
        // first, because front() on an empty view is undefined.
        if (missing.empty() || !cell.tile || cell.tile->IsLetter() || cell.isChained) continue;
        Level().letters.ConvertToLetter(*cell.tile, missing.front());
        missing.remove_prefix(1);
    }
    Frames(20);
    // Two are added, one for each search that is confirmed.
    inventory->AddToItem("test", Item::findLongestWord, 2);
    for (const bool isSubmitted : {false, true}) {
        ASSERT_TRUE(PowerUpUse::Current()->Begin(Item::findLongestWord));
        EXPECT_EQ(Level().timerPauses, 1);
        NotificationCenter::Post(CancelledPowerUp);
        Frames(1);
        EXPECT_EQ(Level().timerPauses, 0);
        ASSERT_TRUE(PowerUpUse::Current()->Begin(Item::findLongestWord));
        confirm();
        ASSERT_TRUE(FramesUntil([] { return !PowerUpUse::Current()->IsRunning(); }, 0.1));
        EXPECT_EQ(Level().word.Word(), "cat");
        EXPECT_EQ(Level().timerPauses, 1);
        if (isSubmitted) {
            Level().word.Submit();
        } else {
            Level().word.Clear();
        }
        EXPECT_EQ(Level().timerPauses, 0);
    }
}

// With 2 owned and 2 in the word the third tap asks for a purchase, although the inventory still
// says 2. The price is taken when the word is matched and not when a joker is placed, so turning
// the purchase down changes nothing.
TEST_F(PowerUpUseTest, JokersArePaidWithTheWordThatTakesThem) {
    AddJoker();
    AddJoker();
    EXPECT_EQ(Level().word.Word(), "ee");
    ButtonOf(Item::joker).OnClick();  // both are in the word
    EXPECT_EQ(wanted, Item::joker);
    NotificationCenter::Post(CancelledBuyingPowerUp, Item::joker);
    EXPECT_EQ(inventory->GetItemCount(Item::joker), 2);
    NotificationCenter::Post(PreWordMatched, std::string_view("ee"));
    EXPECT_EQ(inventory->GetItemCount(Item::joker), 0);
    EXPECT_EQ(PowerUpUse::Current()->JokersInWord(), 0);
}

// Whoever misspells the word has it for the next one, and gets the present then.
TEST_F(PowerUpUseTest, ALentJokerComesBackWithItsWord) {
    // Clearing the word gives the lent joker back, so it can be placed again with an inventory of
    // 0. The loan ends when the word is matched, and then the present is announced.
    Template::Make("play/hudWord")->SetActive(true);
    SpellWithLentJoker();
    EXPECT_EQ(Level().word.Word(), "e");
    Level().word.Clear();
    AddJoker();
    EXPECT_EQ(Level().word.Word(), "e");
    EXPECT_FALSE(wanted) << "it is lent, not to be bought";

    struct Listening {
        std::optional<Item> present;
        void OnPresent(const Notification& note) { present = note.Get<Item>(); }
    } player;
    NotificationCenter::AddListener({&player, &Listening::OnPresent}, NewPowerup);
    NotificationCenter::Post(PreWordMatched, std::string_view("e"));
    // The listener is a local and is taken off before the checks, so none of them can leave it
    // behind.
    NotificationCenter::RemoveReceiver(&player);
    EXPECT_EQ(player.present, Item::joker);
    EXPECT_FALSE(PowerUpUse::Current()->IsLending(Item::joker));
}

// Whoever gets more of them while the lent one stands in the word owns them all.
TEST_F(PowerUpUseTest, ALentJokerCountsOnTopOfThePlayersOwn) {
    // One lent and one owned joker cover the two in "ee", so no purchase is asked for, and the
    // match takes the owned one.
    SpellWithLentJoker();
    inventory->AddToItem("test", Item::joker, 1);
    AddJoker();
    EXPECT_FALSE(wanted);
    EXPECT_EQ(Level().word.Word(), "ee");
    NotificationCenter::Post(PreWordMatched, std::string_view("ee"));
    EXPECT_EQ(inventory->GetItemCount(Item::joker), 0);
}

// The lent joker already stands in the word, so a further tap would need another. In place of an
// offer to buy, the present is brought forward and can be claimed before the word is done.
TEST_F(PowerUpUseTest, WhoWantsMoreThanTheLentJokerGetsThePresentNow) {
    SpellWithLentJoker();
    ButtonOf(Item::joker).OnClick();
    EXPECT_FALSE(wanted);
    auto* dialog = World::FindFirst<UINewPowerupDialog>();
    ASSERT_TRUE(dialog);
    dialog->onClickClaim();
    NotificationCenter::Post(PreWordMatched, std::string_view("e"));
    EXPECT_EQ(inventory->GetItemCount(Item::joker), 3);
}

TEST_F(PowerUpUseTest, ASkippedLessonTakesItOutOfThePlayersHand) {
    LaunchWithLesson(29);
    ASSERT_TRUE(PowerUpUse::Current()->Begin(Item::removeSingleTilePowerUp));
    // The lesson ends while the hammer is in use and before anything was confirmed, so the use
    // stops and both hammers remain.
    Level().tutorial.Finish();
    Frames(1);
    EXPECT_FALSE(PowerUpUse::Current()->IsRunning());
    EXPECT_EQ(inventory->GetItemCount(Item::removeSingleTilePowerUp), 2);
}

// Starts with no hammer, since the constructor left exactly 2 and 2 are taken. After the lesson
// the inventory may still be empty while the present is on its way, and a tap then has to lead to
// the present, not to a purchase.
TEST_F(PowerUpUseTest, WhatALessonLentIsNotSoldWhileItsPresentIsOnTheWay) {
    using SRResources::CanvasScreens::GUI_NewPowerupDialog;
    Object::Create("lessons").Add<TutorialManager>();
    inventory->AddToItem("test", Item::removeSingleTilePowerUp, -2);
    LaunchWithLesson(29);
    Frames(30);
    ::InGamePowerUp& hammer = ButtonOf(Item::removeSingleTilePowerUp);
    hammer.OnClick();
    Frames(30);
    const GridVector cell = TutorialManager::CurrentStep()->swipeFrom;
    NotificationCenter::Post(SelectedTileForPowerUp, Level().grid.GetTilePlaceHolder(cell));
    // Gives the lesson up to 600 frames to finish by itself, as tapping before its end would test
    // something else.
    for (int i = 0; i < 600 && TutorialManager::IsLevelWithTutorial(); ++i) Frames(1);
    hammer.OnClick();
    EXPECT_FALSE(wanted);
    EXPECT_TRUE(GUIManager::IsScreenOpen(GUI_NewPowerupDialog));
}

// Whatever a power-up has put on the screen must go when the level does, first the letter selector
// and then the blocking spinner. The message alone is posted, without killing the view, so a
// second power-up can begin in the same test.
TEST_F(PowerUpUseTest, WhatItShowsGoesWithItsLevel) {
    ButtonOf(Item::joker).OnClick();
    Frames(1);
    EXPECT_TRUE(World::FindFirst<LetterForJokerSelector>(Search::Active));
    NotificationCenter::Post(KillLevel);
    Frames(20);
    EXPECT_FALSE(World::FindFirst<LetterForJokerSelector>(Search::Active));

    // Shows count up and hides count down, so 0 at the end means that they balance.
    int spinners = 0;
    struct Counter {
        int& spinners;
        void OnShow() { ++spinners; }
        void OnHide() { --spinners; }
    } counter{spinners};
    NotificationCenter::AddListener({&counter, &Counter::OnShow}, UI_ShowBlockingThrobbler);
    NotificationCenter::AddListener({&counter, &Counter::OnHide}, UI_HideBlockingThrobbler);
    inventory->AddToItem("test", Item::findLongestWord, 1);
    ASSERT_TRUE(PowerUpUse::Current()->Begin(Item::findLongestWord));
    confirm();
    // The frames have a step of 0, so the search gets turns to run without game time passing, and
    // the loop stops as soon as the spinner is up.
    for (int i = 0; i < 20 && spinners == 0; ++i) Frames(1, 0);
    EXPECT_EQ(spinners, 1);
    NotificationCenter::Post(KillLevel);
    // Checked without a frame in between: the message itself must take the spinner away.
    EXPECT_EQ(spinners, 0) << "nobody could touch anything";
    NotificationCenter::RemoveReceiver(&counter);
}

// The tile is already picked and the hammer waits for its confirmation when the level goes. That
// isn't a confirmed use, so it ends and both hammers are still there.
TEST_F(PowerUpUseTest, EndsWithItsLevel) {
    ButtonOf(Item::removeSingleTilePowerUp).OnClick();
    PickTile();
    NotificationCenter::Post(KillLevel);
    LevelView::Current()->Kill();
    Frames(3);
    EXPECT_FALSE(PowerUpUse::Current()->IsRunning());
    EXPECT_EQ(inventory->GetItemCount(Item::removeSingleTilePowerUp), 2);
}

}  // namespace
