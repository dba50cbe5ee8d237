/*
 * Checks the dialogs that hand out or sell power-ups: a gift after repeated losses, the filling up
 * of a new power-up, a bonus described by a text and an offer for coins. The fixture builds the
 * managers and a board, and the tests drive them through posted notifications, with frames in
 * between so that dialogs can react. A test then looks up the open dialog, clicks as a player
 * would and compares the inventory before and after. Order matters: a notification posted while a
 * level runs or the clouds are closed has a different effect from one posted later.
 */
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/object/Template.h"
#include "play/board/LevelView.h"
#include "play/chests/RewardChestManager.h"
#include "play/features/LevelGifts.h"
#include "play/features/LevelMapManager.h"
#include "play/features/WindowsManager.h"
#include "play/launch/LevelLauncher.h"
#include "play/powerups/UIFreePowerupDialog.h"
#include "play/powerups/UINeedsToBuyPowerupDialog.h"
#include "play/powerups/UINewPowerupDialog.h"
#include "player/levels/LevelsManager.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "tests/ScreenFlow.h"
#include "tests/play/AwaitPlayer.h"
#include "tests/player/PlayerTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/screens/SceneFader.h"

using enum NotificationType;
using enum VorlandexInventoryItem;
using namespace SRResources::CanvasScreens;

class Gifts : public PlayerTest {
  protected:
    Gifts() {
        Object& managers = Object::Create("level managers");
        managers.Add<StatsManager>();
        managers.Add<LevelLauncher>();
        managers.Add<LevelMapManager>();
        managers.Add<LevelGifts>();
        managers.Add<RewardChestManager>();
        managers.Add<WindowsManager>();
        Object* board = Template::Make("play/Level");
        board->SetActive(true);
    }

    // Null unless the screen is open already. ShowGUI can bring a screen up by itself, so calling
    // it unasked would let a test pass although no gift was offered.
    template <class Dialog>
    Dialog* Open(const ResourceRef& screen) {
        return GUIManager::IsScreenOpen(screen) ? GUIManager::ShowGUI<Dialog>(screen) : nullptr;
    }
    // Plays a whole lost level in the order the game reports it: node, launch, verdict, end of the
    // level, closed door. Nodes count from zero, so level 7 is node 6. This holds up to level 40,
    // since node 40 is a gate without a level.
    void Lose(int levelNumber) {
        NotificationCenter::Post(UI_SelectedMapNode, levelNumber - 1);
        NotificationCenter::Post(LaunchLevel);
        LevelView::Current()->Level()->ending.Decide(false);
        NotificationCenter::Post(KillLevel);
        NotificationCenter::Post(BoardDoorClosed);
        Frames(2);
    }
    // Leaves neither dialog open, so that an open gift dialog after the next loss can only come
    // from that loss.
    void CloseAll() {
        GUIManager::DisableGUI(GUI_LevelInfoDialog);
        GUIManager::DisableGUI(GUI_FreePowerupDialog);
        Frames(2);
    }
    int Count(VorlandexInventoryItem item) const { return inventory->GetItemCount(item); }
};

TEST_F(Gifts, TheSecondLossInARowBringsAWordFinderOnce) {
    // 5, 5 is a row of two, but too early. In 7, 8, 7 the loss in level 8 breaks the row, so the
    // last 7 counts as a first loss again.
    for (const int level : {5, 5, 7, 8, 7}) {  // too early, or not in a row
        Lose(level);
        EXPECT_FALSE(GUIManager::IsScreenOpen(GUI_FreePowerupDialog)) << level;
        CloseAll();
    }
    // The list above ended with a loss in level 7, so this one makes two in a row.
    Lose(7);
    ASSERT_TRUE(GUIManager::IsScreenOpen(GUI_FreePowerupDialog));
    CloseAll();  // the game was killed before it was taken
    // Closing the dialog without accepting doesn't use up the gift: the next loss offers it again.
    Lose(7);
    auto* dialog = Open<UIFreePowerupDialog>(GUI_FreePowerupDialog);
    ASSERT_TRUE(dialog);
    const int before = Count(findLongestWord);
    dialog->OnClickAccept();
    // A second click must add nothing, or the count would end at before + 2.
    dialog->OnClickAccept();
    EXPECT_EQ(Count(findLongestWord), before + 1);
    CloseAll();
    // Once accepted, the gift doesn't come back for a further loss in the same level.
    Lose(7);
    EXPECT_FALSE(GUIManager::IsScreenOpen(GUI_FreePowerupDialog));
}

TEST_F(Gifts, ANewPowerUpIsFilledUpToThree) {
    // AddToItem takes a difference, so this leaves exactly one joker whatever the player began
    // with.
    inventory->AddToItem("test", joker, 1 - Count(joker));
    LevelLauncher::Instance()->SelectLevel(11);
    NotificationCenter::Post(LaunchLevel);
    // The message comes in the middle of a level. The dialog has to wait for the level's end, but
    // must not be forgotten until then.
    NotificationCenter::Post(NewPowerup, joker);
    Frames(1);
    EXPECT_FALSE(GUIManager::IsScreenOpen(GUI_NewPowerupDialog)) << "tiles still fall";
    LevelView::Current()->Level()->ending.Decide(false);
    NotificationCenter::Post(KillLevel);
    const ScreenFlow flow;
    Frames(30);
    auto* dialog = Open<UINewPowerupDialog>(GUI_NewPowerupDialog);
    ASSERT_TRUE(dialog);
    dialog->onClickClaim();
    // One joker was there, so the claim adds two. A fixed gift of three would end at four.
    EXPECT_EQ(Count(joker), 3);
    EXPECT_TRUE(UINewPowerupDialog::AlreadyClaimed(joker));
}

TEST_F(Gifts, NothingIsGivenBehindClosingClouds) {
    Object& clouds = *Template::Make("parts/SceneFader");
    clouds.SetActive(true);
    // A copy, so that taking out the lesson doesn't change the level others get from the manager.
    // Launch receives its address, so the copy has to live as long as the board plays it.
    LevelTemplate level = LevelsManager::Instance().GetLevel(6);
    level.tutorial = nullptr;
    LevelView::Current()->Launch({.level = &level, .language = "English"});
    NotificationCenter::Post(PlayerStartedPlaying);
    AwaitPlayer();
    Frames(60);  // they part
    clouds.Get<SceneFader>()->FadeToBlack();
    // Posted after the fade has begun. The dialog is held back while the clouds are closed and
    // opens once they part, so the message is delayed and not lost.
    NotificationCenter::Post(NewPowerup, joker);
    Frames(60);
    EXPECT_FALSE(GUIManager::IsScreenOpen(GUI_NewPowerupDialog));
    clouds.Get<SceneFader>()->FadeToScene();
    Frames(90);
    EXPECT_TRUE(GUIManager::IsScreenOpen(GUI_NewPowerupDialog));
    GUIManager::DisableGUI(GUI_NewPowerupDialog);
}

TEST_F(Gifts, AWelcomeBackIsReadFromText) {
    const int before = Count(joker);
    // The form is bonus, item and amount, joined by underscores. These fail in turn for being
    // empty, lacking item and amount, lacking the amount, naming an unknown item, giving zero and
    // giving no number.
    for (const char* nonsense : {"", "bonus", "bonus_joker", "bonus_nothing_2", "bonus_joker_0", "bonus_joker_x"}) {
        UIFreePowerupDialog::GiveForRetention(nonsense);
        EXPECT_FALSE(GUIManager::IsScreenOpen(GUI_FreePowerupDialog)) << nonsense;
    }
    EXPECT_EQ(Count(joker), before);
    UIFreePowerupDialog::GiveForRetention("bonus_joker_2");
    auto* dialog = Open<UIFreePowerupDialog>(GUI_FreePowerupDialog);
    ASSERT_TRUE(dialog);
    dialog->OnClickAccept();
    EXPECT_EQ(Count(joker), before + 2);
}

TEST_F(Gifts, AStackIsBoughtWhileTheGameWaits) {
    // Both calls add a difference to reach a fixed start: 100 coins and no joker.
    inventory->AddToItem("test", coins, 100 - Count(coins));
    inventory->AddToItem("test", joker, -Count(joker));
    UINeedsToBuyPowerupDialog::Offer(shuffleTilesPowerUp);
    EXPECT_FALSE(GUIManager::IsScreenOpen(GUI_NeedsToBuyPowerupDialog)) << "it has no price";
    UINeedsToBuyPowerupDialog::Offer(joker);
    auto* dialog = Open<UINeedsToBuyPowerupDialog>(GUI_NeedsToBuyPowerupDialog);
    ASSERT_TRUE(dialog);
    // The open offer stops the clock. The last line of this test checks that the purchase lets it
    // run again.
    EXPECT_EQ(Clock::Scale(), 0);
    // Listens to the analytics for as long as it lives. The destructor takes it out again, since
    // the registered pointer would otherwise outlive this local object.
    struct Ledger : AnalyticsPort {
        Ledger() { Analytics::Register(this); }
        ~Ledger() override { Analytics::Register(nullptr); }
        void TrackItemExchange(const EconomyChange& change) override {
            for (const ItemChange& part : change) lines += Text(part.type, ' ', part.name, ' ', part.value, '\n');
        }
        std::string lines;
    } ledger;
    dialog->OnClickBuy();
    // The second click must not buy again: one stack leaves 100 - 15 = 85 coins and 3 jokers, two
    // would leave 70 and 6.
    dialog->OnClickBuy();
    EXPECT_EQ(ledger.lines, "item joker 3\nhard coins -15\n");
    EXPECT_EQ(Count(joker), 3);
    EXPECT_EQ(Count(coins), 85);
    EXPECT_EQ(Clock::Scale(), 1);
}
