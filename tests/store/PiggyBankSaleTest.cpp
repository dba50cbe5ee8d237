// The bank is broken, shaken, and left in the middle of it. Each coin comes once.
#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "play/chests/RewardChestManager.h"
#include "store/piggybank/PiggyBankBreakDialog.h"
#include "store/piggybank/PiggyBankFeatureDialog.h"
#include "store/piggybank/PiggyBankManager.h"
#include "tests/play/ReadyVideo.h"
#include "tests/store/StoreTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

using SRResources::CanvasScreens::GUI_PiggyBankBreakDialog;

// In these tests Begin() stands for another start of the game: what was owed or unanswered before
// it has to turn up after it. Payment and coins are separate steps, so the bank can be empty while
// Coins() hasn't moved.
class PiggyBankSale : public StoreTest {
  protected:
    PiggyBankSale() {
        Begin();
        NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 30);
    }
    void AddManagers(Object& managers) override {
        AddSeller(PiggyBankManager::AsSeller());
        managers.Add<RewardChestManager>();  // pays what an earlier run owed
    }

    void Break() {
        // The offer is built from the bank's state at this moment, so its amount stays fixed even
        // if the bank changes before the answer.
        PiggyBankManager::BreakPiggyBank(*inventory, PiggyBankManager::BreakOffer(PiggyBankData::State()),
                                         PurchaseLocation::PIGGY_BANK, [](bool) {});
        Frames(30);
    }
    static PiggyBankBreakDialog* Burst() {
        // ShowGUI serves here to get hold of the open dialog. The question before it keeps the
        // helper from opening one itself, and null tells that there is no burst.
        return GUIManager::IsScreenOpen(GUI_PiggyBankBreakDialog)
                   ? GUIManager::ShowGUI<PiggyBankBreakDialog>(GUI_PiggyBankBreakDialog)
                   : nullptr;
    }
};

TEST_F(PiggyBankSale, ThreeHitsBurstItAndPayOnce) {
    PiggyBankData::Fill(52);
    Break();
    EXPECT_EQ(PiggyBankData::Bank(), 0);
    EXPECT_EQ(Coins(), 0) << "owed";
    ASSERT_TRUE(Burst());
    for (int hit = 0; hit < 3; ++hit) {
        // Two clicks in the same frame count as one hit; the 20 frames make the next one count.
        // The third hit pays.
        Burst()->OnClick();
        Burst()->OnClick();  // too soon
        Frames(20);
    }
    EXPECT_EQ(Coins(), 52);
    Burst()->CloseScreen();
    // The dialog has paid already, so neither closing it nor the next start may pay the debt
    // again.
    Begin();
    EXPECT_EQ(Coins(), 52);
    EXPECT_TRUE(messages.empty()) << "the burst is thanks enough";
}

TEST_F(PiggyBankSale, WhateverEndsTheBurstTheCoinsCome) {
    for (const bool isKilled : {true, false}) {
        // The second round starts with the coins of the first, so all amounts are compared with
        // this one.
        const int before = Coins();
        PiggyBankData::Fill(70);
        Break();
        Burst()->OnClick();
        Frames(10);
        EXPECT_EQ(Coins(), before);
        // Either the game is killed after one hit of three, or the screen is closed. Both pay the
        // whole 70 at once, and the start after that adds nothing.
        isKilled ? Begin() : Burst()->CloseScreen();
        EXPECT_EQ(Coins(), before + 70);
        Begin();
        EXPECT_EQ(Coins(), before + 70);
    }
}

TEST_F(PiggyBankSale, ALateAnswerBringsWhatThePlayerSaw) {
    PiggyBankData::Fill(70);
    answer = Answer::LosesAnswer;
    Break();
    Frames(250);
    // As long as no answer has come, the bank isn't emptied.
    EXPECT_EQ(PiggyBankData::Bank(), 70);
    PiggyBankData::Empty();  // shaken meanwhile
    // The first start learns of the payment and notes the debt, the second one pays it. The amount
    // is the 70 of the offer, though the bank is empty by now.
    Begin();
    Begin();
    EXPECT_EQ(Coins(), 70);
}

TEST_F(PiggyBankSale, ItIsEmptiedAlsoWhereItsPriceChangesBeforeItIsPaid) {
    PiggyBankData::Fill(70);
    answer = Answer::LosesAnswer;
    Break();
    Json settings = RemoteValues::Group("Piggy Bank");
    // The payment was made for the former product. It still has to be recognised as the bank's, or
    // the jar would stay full after being paid for.
    settings["sku"] = "piggybank_t2";
    RemoteValues::Replace("Piggy Bank", settings);
    Begin();
    EXPECT_EQ(PiggyBankData::Bank(), 0);
    Begin();
    EXPECT_EQ(Coins(), 70);
}

TEST_F(PiggyBankSale, TheBurstIsThanksEnoughWhenTheScreenThatSoldItHasGone) {
    PiggyBankData::Fill(70);
    // Any component will do as the owner of the purchase. It is destroyed before a frame has
    // passed, so the answer finds it gone; the bank is emptied all the same and no message of
    // thanks appears.
    Component& dialog = Object::Create("dialog").Add<ConnectivityPollManager>();
    PiggyBankManager::BreakPiggyBank(dialog, PiggyBankManager::BreakOffer(PiggyBankData::State()),
                                     PurchaseLocation::PIGGY_BANK, [](bool) {});
    dialog.Destroy();
    Frames(30);
    EXPECT_EQ(PiggyBankData::Bank(), 0);
    EXPECT_TRUE(messages.empty());
}

TEST_F(PiggyBankSale, AnOpenDialogSellsNoJarThatIsPaidFor) {
    using SRResources::CanvasScreens::GUI_PiggyBankFeatureDialog;
    PiggyBankData::Fill(70);
    answer = Answer::PaysLater;
    auto* dialog = GUIManager::ShowGUI<PiggyBankFeatureDialog>(GUI_PiggyBankFeatureDialog);
    ASSERT_TRUE(dialog);
    dialog->OnClickPurchase();
    // After 150 frames the payment is still under way and the dialog stays open. Once the answer
    // has come, the dialog closes by itself, as its jar is sold.
    Frames(150);
    EXPECT_TRUE(PiggyBankManager::IsOnItsWay());
    ASSERT_TRUE(GUIManager::IsScreenOpen(GUI_PiggyBankFeatureDialog));
    Frames(200);
    EXPECT_FALSE(PiggyBankManager::IsOnItsWay());
    EXPECT_FALSE(GUIManager::IsScreenOpen(GUI_PiggyBankFeatureDialog));
    EXPECT_EQ(PiggyBankData::Bank(), 0);
}

TEST_F(PiggyBankSale, AShopThatNeverAnswersShutsTheOfferForADay) {
    PiggyBankData::Fill(70);
    answer = Answer::LosesAnswer;
    Break();
    Frames(150);
    EXPECT_TRUE(PiggyBankManager::IsOnItsWay());
    // A lost answer must not block the bank for good: after 25 hours it no longer counts as being
    // on its way.
    MoveWallClock(std::chrono::hours(25));
    EXPECT_FALSE(PiggyBankManager::IsOnItsWay());
}

TEST_F(PiggyBankSale, WhoPaysTwiceSinceTheAnswerWasLostGetsItTwice) {
    PiggyBankData::Fill(70);
    answer = Answer::LosesAnswer;
    Break();
    Frames(250);
    answer = Answer::Pays;
    // The second payment is a transaction of its own, so both are honoured: 70 + 70.
    Break();
    Begin();
    Begin();
    EXPECT_EQ(Coins(), 140);
}

TEST_F(PiggyBankSale, LeftAtThePaymentItCountsForNoLaterOne) {
    PiggyBankData::Fill(70);
    answer = {};
    // This attempt is cut off by the next start and never paid. It must not attach itself to a
    // later payment: the next jar brings 70 and not 140, and the one after it just its own 52.
    Break();
    Begin();
    answer = Answer::Pays;
    Break();
    Begin();
    EXPECT_EQ(Coins(), 70);
    PiggyBankData::Fill(52);
    Break();
    Begin();
    EXPECT_EQ(Coins(), 70 + 52);
}

TEST_F(PiggyBankSale, OtherPurchasesAndRefusalsLeaveItWhole) {
    PiggyBankData::Fill(70);
    // The pack is bought from the same place as the bank's offer, so the place can't be what tells
    // them apart.
    Purchase(*inventory, {.reason = "a pack", .contents = {{Item::coins, 60}}, .product = "coins_3"},
             PurchaseLocation::PIGGY_BANK, [](bool) {});
    Frames(20);
    answer = Answer::Refuses;
    Break();
    EXPECT_EQ(PiggyBankData::Bank(), 70);
    EXPECT_EQ(Coins(), 60);
    EXPECT_FALSE(Burst());
}

TEST_F(PiggyBankSale, AVideoShakesAFewCoinsOut) {
    ReadyVideo videos;
    PiggyBankData::Fill(70);
    for (const bool pays : {false, true}) {
        ReadyVideo::GoOnline();
        PiggyBankManager::ShakePiggyBank([](bool) {});
        EXPECT_EQ(videos.placement, "PiggyBank");
        // A video that doesn't pay leaves all 70 in the bank. One that pays empties it, and 7
        // coins come out over the frames that follow.
        videos.ends(pays);
        Frames(2);
        EXPECT_EQ(PiggyBankData::Bank(), pays ? 0 : 70);
    }
    Frames(90);
    EXPECT_EQ(Coins(), 7);
}
