/*
 * Runs purchases from the request to the coins in the inventory, and checks what the player, the
 * caller and the shop are left with. Buy() starts a purchase, Frames() gives shop and game time to
 * answer, and Begin() restarts the game from what is on the disk. Callback results gather in
 * answers and dialog titles in messages; neither is cleared within a test, so later expectations
 * repeat the earlier entries.
 */
#include "core/net/Servers.h"
#include "publisher_sdk/fronts/Purchasing.h"
#include "store/catalogue/IAPBundlesData.h"
#include "tests/FullDisk.h"
#include "tests/ScreenFlow.h"
#include "tests/store/StoreTest.h"

namespace {

using testing::ElementsAre;

class PurchaseTest : public StoreTest {
  protected:
    PurchaseTest() { Begin(); }

    static Offer Pack() { return {.reason = "a pack", .contents = {{Item::coins, 60}}, .product = "coins_3"}; }
    void Buy(const Offer& offer = Pack()) {
        Purchase(*inventory, offer, PurchaseLocation::BUNDLE, [this](bool hasPaid) { answers.push_back(hasPaid); });
    }
    // A file that doesn't exist reads like an empty list, so in both cases no charge is open.
    std::string Unfinished() const { return Files::Read(Quorvane::LocalShop::StateFile()).value_or("[]\n"); }

    std::vector<bool> answers;
};

}  // namespace

TEST_F(PurchaseTest, AnAnswerEndsInExactlyWhatWasPaidFor) {
    Buy();
    Buy();  // a double tap
    // No frame has run yet, so this false belongs to the second tap: it is turned away at once
    // while the first is still open.
    EXPECT_THAT(answers, ElementsAre(false));
    Frames(20);
    EXPECT_THAT(answers, ElementsAre(false, true));
    EXPECT_EQ(questions, 1);
    EXPECT_EQ(Coins(), 60);
    EXPECT_EQ(StatsManager::Instance()->SpendCount(), 1);
    EXPECT_EQ(IAPBundlesData::Get().GetProductByID("coins_3")->GetPurchasesAmount(), 1);
    EXPECT_EQ(Unfinished(), "[]\n") << "the shop has been told";
    EXPECT_TRUE(messages.empty()) << "who asked says thanks";

    answer = Answer::Refuses;
    Buy();
    Frames(20);
    EXPECT_THAT(answers, ElementsAre(false, true, false));
    EXPECT_THAT(messages, ElementsAre("purchaseFailed.title"));
    EXPECT_EQ(Coins(), 60);
}

TEST_F(PurchaseTest, WhatCantBeBoughtSaysWhyAndShutsNobodyOut) {
    const Log::Capture quiet;
    Buy({.reason = "?", .contents = {{Item::coins, 1}}, .product = "nobody sells this"});
    Frames(20);
    EXPECT_THAT(answers, ElementsAre(false));
    // As many failed pings as the trigger asks for put the game offline. The refusal after that
    // comes without a single frame.
    for (int i = 0; i < ConnectivityPollManager::FAILED_PINGS_DISCONNECTION_TRIGGER; ++i) network->hasPing(false);
    Buy();
    EXPECT_THAT(answers, ElementsAre(false, false));
    EXPECT_THAT(messages, ElementsAre("purchaseFailed.title", "noInternet.title"));
    EXPECT_EQ(Coins(), 0);
}

// Contents and origin are those that were shown, also where the settings have changed since.
TEST_F(PurchaseTest, ALostAnswerIsMadeUpForAfterARestartOnce) {
    answer = Answer::LosesAnswer;
    // 61 coins and two jokers differ from the 60 coins of the pack, so the restart shows that the
    // stored offer counts and not the catalogue.
    Buy({.reason = "a bundle", .contents = {{Item::coins, 61}, {Item::joker, 2}}, .product = "coins_3"});
    Frames(250);
    EXPECT_THAT(answers, ElementsAre(false));
    EXPECT_THAT(messages, ElementsAre("purchaseLate.title"));
    EXPECT_EQ(Coins(), 0);
    const int jokers = Count(Item::joker);
    const std::string charged = Unfinished();
    for (int start = 0; start < 3; ++start) {
        // Puts the settled charge back before the third start. It must be closed again without
        // adding another 61 coins.
        if (start == 2) Files::Write(Quorvane::LocalShop::StateFile(), charged);  // the shop says it again
        Begin();
        EXPECT_EQ(Coins(), 61);
        EXPECT_EQ(Count(Item::joker), jokers + 2);
        EXPECT_EQ(StatsManager::Instance()->SpendCount(), 1);
        EXPECT_EQ(Unfinished(), "[]\n");
    }
    EXPECT_THAT(messages, ElementsAre("purchaseLate.title", "purchaseDone.title"));
}

TEST_F(PurchaseTest, ALostAnswerIsAskedForAgainWhileTheGameRuns) {
    answer = Answer::LosesAnswer;
    Buy();
    Frames(200);
    EXPECT_TRUE(Wishes::IsOnItsWay("coins_3"));
    Frames(800);
    EXPECT_FALSE(Wishes::IsOnItsWay("coins_3"));
    EXPECT_EQ(Coins(), 60);
    EXPECT_EQ(Unfinished(), "[]\n");
    EXPECT_THAT(messages, ElementsAre("purchaseLate.title", "purchasingCoinsSuccessful.title"));
}

TEST_F(PurchaseTest, WhoeverAskedMayHaveGone) {
    // Serves only as the one who asks. It is destroyed before the answer comes, so its callback
    // can't give the thanks and a message has to.
    Component& dialog = Object::Create("dialog").Add<ConnectivityPollManager>();
    for (const bool isLate : {false, true}) {
        answer = isLate ? Answer::PaysLater : Answer::Pays;
        Component& asks = isLate ? *inventory : dialog;
        Purchase(asks, Pack(), PurchaseLocation::STORE, [this](bool hasPaid) { answers.push_back(hasPaid); });
        if (!isLate) dialog.Destroy();
        Frames(300);
    }
    EXPECT_EQ(Coins(), 120);
    EXPECT_THAT(messages, ElementsAre("purchasingCoinsSuccessful.title", "purchaseLate.title",
                                      "purchasingCoinsSuccessful.title"));
}

TEST_F(PurchaseTest, ALateNoWaitsForTheEndOfTheLevel) {
    ScreenFlow flow(MenuState::Playing);
    // Raised without a purchase before it, like a refusal that arrives late. It is held back while
    // the state is Playing and shown one frame after the map is in view.
    Quorvane::QuorvaneSDK::Shop().OnProductPurchaseFailed.Raise("coins_3", "declined");
    Frames(5);
    EXPECT_THAT(messages, ElementsAre());
    flow.state = MenuState::ViewingMap;
    Frames(1);
    EXPECT_THAT(messages, ElementsAre("purchaseFailed.title"));
}

TEST_F(PurchaseTest, AFullDiskKeepsTheShopWaitingAndLosesNothing) {
    const Log::Capture quiet;
    {
        // Lives only to the end of this block. The coins are there in memory meanwhile; after the
        // block the charge gets closed, and the restart proves that the coins were saved.
        const FullDisk full;
        Buy();
        Frames(30);
        EXPECT_EQ(Coins(), 60);
    }
    Frames(50);
    EXPECT_EQ(Unfinished(), "[]\n");
    Begin();
    EXPECT_EQ(Coins(), 60);
}

// Everything a frame apart, and the game killed after each: with what was on the disk by then it starts again.
TEST_F(PurchaseTest, AKillAtAnyStepLeavesAnExactBalance) {
    int killed = 0;
    for (int frames = 0; frames < 14; ++frames) {
        const int before = Coins();
        Buy();
        Frames(frames);
        // Either sign alone would miss rounds: before the delivery the charge stands in the shop's
        // file, and after it the file is empty again but the coins have risen.
        const bool isCharged = Unfinished() != "[]\n" || Coins() > before;
        killed += isCharged;
        Begin();
        EXPECT_EQ(Coins(), before + (isCharged ? 60 : 0)) << frames;
        EXPECT_EQ(Unfinished(), "[]\n");
    }
    // Of the 14 rounds, 6 to 11 must have been charged, so the kills fall on both sides of the
    // charge.
    EXPECT_GT(killed, 5);
    EXPECT_LT(killed, 12);
}

TEST_F(PurchaseTest, TheWebSellsCoinsInAnyNumber) {
    Servers::Set(Servers::canvas, "http://127.0.0.1/");
    Begin();
    Servers::Reload();
    Quorvane::QuorvaneSDK::Shop().OnProductPurchaseSuccess.Raise(
        {.product = "coins", .transaction = "a phone's bill", .quantity = 26});
    EXPECT_EQ(Coins(), 26);
}

TEST_F(PurchaseTest, AShopThatKnowsMoreThanTheGameIsServedFromTheCatalogue) {
    const Log::Capture quiet;
    const auto charge = [](const char* product) {
        return Text(R"({"transaction":"from another phone )", product, R"(","product":")", product, R"("})");
    };
    Files::Write(Quorvane::LocalShop::StateFile(), Text("[", charge("coins_2"), ",", charge("unheard of"), "]"));
    QXPrefs::SetString("DFGbwfghige#42f4", "coins_1,unheard of,coins_1");  // held by an earlier version
    QXPrefs::Save();
    Begin();
    // coins_1 stands twice in the held list and counts twice, 10 each; coins_2 from the shop's
    // file adds 22.
    EXPECT_EQ(Coins(), 10 + 10 + 22);
    EXPECT_THAT(Unfinished(), testing::HasSubstr("unheard of")) << "it stays open until somebody can give it";
    EXPECT_EQ(QXPrefs::GetString("DFGbwfghige#42f4"), "unheard of");
    Begin();
    EXPECT_EQ(Coins(), 42);
}
