/*
 * Follows rewards from the moment they are won until they are in the inventory. Win() records a
 * reward under an id, ProcessQueuedRewards() shows its chest, and opening or closing the dialog
 * pays it. Because the record outlives a restart, tests call StartGame() and Begin() again in the
 * middle to play one. The video tests use a fake port that holds back the callback, so that a test
 * can end a video late, twice or not at all.
 */
#include <gmock/gmock.h>

#include "core/GameConstants.h"
#include "core/net/ConnectivityPollManager.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/object/Template.h"
#include "levels/MapArithmetic.h"
#include "play/chests/ChestContentsBubble.h"
#include "play/chests/RewardChestManager.h"
#include "play/chests/UIChestRewardDialog.h"
#include "play/videos/RewardedVideo.h"
#include "player/stats/StatsManager.h"
#include "ports/Port.h"
#include "ports/RewardedVideoPort.h"
#include "tests/player/PlayerTest.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

using enum VorlandexInventoryItem;
using SRResources::CanvasScreens::GUI_ChestRewardDialog;

namespace {

struct Videos : RewardedVideoPort {
    Videos() { Port<RewardedVideoPort>::Register(this); }
    ~Videos() override { Port<RewardedVideoPort>::Register(nullptr); }
    bool RewardedAdReady() const override { return isReady; }
    void ShowRewardedVideoAd(std::string_view placement, std::string_view, const EconomyChange& change,
                             std::function<void(bool)> callback) override {
        ordered = Text(placement, " for ", change.empty() ? "" : change[0].name);
        // Kept and not called, so the test decides when the video ends and with which result.
        end = std::move(callback);
    }
    bool isReady = true;
    std::string ordered;
    std::function<void(bool)> end;
};

class Chests : public PlayerTest {
  protected:
    Chests() { Begin(); }
    ~Chests() override {
        GUIManager::DisableGUI(GUI_ChestRewardDialog);
        // Begin() reports one good ping. This many failed ones in a row count as a lost connection
        // and undo it.
        for (int i = 0; i < ConnectivityPollManager::FAILED_PINGS_DISCONNECTION_TRIGGER; ++i) {
            network->hasPing(false);
        }
    }

    // Builds the managers afresh. After StartGame() it acts as the next start of the game, and
    // chests and network then point to the new objects.
    void Begin() {
        Object& managers = Object::Create("chests");
        managers.Add<StatsManager>();
        chests = &managers.Add<RewardChestManager>();
        // Asleep, it asks no server whether that is true.
        network = &Object::CreateInactive("network").Add<ConnectivityPollManager>();
        network->hasPing(true);
        Frames(1);
    }
    int Count(VorlandexInventoryItem item) const { return inventory->GetItemCount(item); }
    // Gives null while the chest dialog is closed. The check comes first because ShowGUI() on its
    // own would open the screen and hide that it was missing.
    static UIChestRewardDialog* Dialog() {
        return GUIManager::IsScreenOpen(GUI_ChestRewardDialog)
                   ? GUIManager::ShowGUI<UIChestRewardDialog>(GUI_ChestRewardDialog)
                   : nullptr;
    }
    // Needs a chest on the screen, since Dialog() is used without a check. The frames before the
    // clicks let the dialog appear, and the 60 after them let the opening run to the payment.
    static void OpenTheChest() {
        Frames(5);
        Dialog()->OnClickOpenChest();
        Dialog()->OnClickPlayOpenAnimation();
        Frames(60);
    }
    static void CollectStars(int island) {
        const int start = MapArithmetic::GetStartLevelIndexOfIsland(island);
        for (int i = 0; i < MapArithmetic::GetNumberOfLevelsOnIsland(island); ++i) {
            // The score is far above what a level asks for, so each level of the island gets all
            // its stars.
            StatsManager::Find()->CalculateCachedStarsForLevelWithScore(start + i, 1'000'000);
        }
    }

    const Log::Capture quiet;
    RewardChestManager* chests = nullptr;
    ConnectivityPollManager* network = nullptr;
};

}  // namespace

TEST_F(Chests, ADrawFollowsTheWeights) {
    const std::vector<ChestLoot> loot = {{{coins, 1}, 1}, {{coins, 2}, 0}, {{coins, 3}, 3}};
    int draws[3] = {};
    for (int i = 0; i < 4000; ++i) ++draws[RewardChestManager::GetRandomLootIndex(loot)];
    // The weights 1, 0 and 3 add up to 4, so the first entry gets a quarter of 4000 draws, about
    // 1000. Chance strays by some 27, which leaves 150 as ample room. Weight 0 is never drawn, and
    // if all weights are 0 the index is 0.
    EXPECT_NEAR(draws[0], 1000, 150);
    EXPECT_EQ(draws[1], 0);
    EXPECT_EQ(RewardChestManager::GetRandomLootIndex(std::vector<ChestLoot>{{{coins, 1}, 0}, {{coins, 2}, 0}}), 0u);
}

TEST_F(Chests, AChestIsWonOncePaidOnceAndWaitsForThePlayerAfterARestart) {
    int emptied = 0;
    const RewardInfo chest{.chest = {{{coins, 50}, {placeGemPowerUp, 2}}}, .chestMaterial = ChestType::sunChest};
    EXPECT_TRUE(RewardChestManager::Win("sun chest 1", chest, [&] { ++emptied; }));
    // The same id is refused the second time, and the callback, which runs within Win(), isn't
    // called again.
    EXPECT_FALSE(RewardChestManager::Win("sun chest 1", chest, [&] { ++emptied; }));
    EXPECT_EQ(emptied, 1);

    ASSERT_TRUE(chests->ProcessQueuedRewards());
    // The chest was shown but not opened, so nothing has been paid and the record must bring it
    // back after the restart.
    StartGame();  // killed while it stands there, closed
    Begin();
    EXPECT_EQ(Count(coins), 0);
    ASSERT_TRUE(chests->ProcessQueuedRewards());
    OpenTheChest();
    EXPECT_EQ(Count(coins), 50);
    EXPECT_EQ(Count(placeGemPowerUp), 2);
    Dialog()->OnClickCloseScreen();
    Frames(10);
    EXPECT_EQ(Count(coins), 50);
    EXPECT_FALSE(chests->ProcessQueuedRewards());
}

// It may wait for long.
TEST_F(Chests, SpeaksTheLanguageOfTheDayOnWhichItIsOpened) {
    Localization::SetLanguage("Arabic");
    // The record holds text keys and not finished sentences. Here "2" and the league's key follow
    // the text key after bars and are put into the sentence when the chest is shown, by then in
    // English.
    RewardChestManager::Win("league chest", {.title = "letterRushChest.title",
                                             .text = "letterRushChest.text|2|letterRush.leagues.gold",
                                             .chest = {{{coins, 5}}}});
    Localization::SetLanguage("English");
    ASSERT_TRUE(chests->Show("league chest"));
    EXPECT_EQ(Dialog()->Host().FindDeep("description")->Get<Label>()->text,
              "Number 2 in the Gold League! Well spelled.");
}

TEST_F(Chests, ClosedUnopenedItIsPaidAllTheSame) {
    RewardChestManager::Win("a", {.chest = {{{coins, 5}}}});
    chests->ProcessQueuedRewards();
    // Skips the click that opens the chest, so closing has to make the payment.
    Dialog()->CloseScreen();
    EXPECT_EQ(Count(coins), 5);
}

// A message may come while the lid opens.
TEST_F(Chests, BelowAnotherScreenItOpensToItsEnd) {
    RewardChestManager::Win("a", {.chest = {{{coins, 5}}}});
    chests->ProcessQueuedRewards();
    Frames(5);
    Dialog()->OnClickOpenChest();
    Dialog()->OnClickPlayOpenAnimation();
    Frames(1);
    // Covers the chest one frame into its opening. The animation must go on underneath, or the
    // payment and the collect button at its end would not come.
    UIScreenBase* message = GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_ModalDialog);
    Frames(20);
    message->CloseScreen();
    Frames(20);
    EXPECT_EQ(Count(coins), 5);
    const Object& collect = *Dialog()->Host().FindDeep("collect");
    EXPECT_TRUE(collect.IsActive());
    EXPECT_EQ(collect.Scale(), (Vec2{1, 1})) << "it can be seen and touched";
}

TEST_F(Chests, WhatIsOwedWithoutAChestIsPaidAtTheStart) {
    // Goes straight into the record and not through Win(), so no dialog is needed: the coins have
    // been paid when Begin() returns.
    Owed::Add({.id = "purchase 1", .reason = "coins_1", .reward = {.chest = {{{coins, 10}}}}});
    StartGame();
    Begin();
    EXPECT_EQ(Count(coins), 10);
    EXPECT_TRUE(Owed::Open().empty());
}

TEST_F(Chests, AllStarsOfAnIslandBringAChestAlsoForIslandsOfEarlierTimes) {
    EXPECT_FALSE(chests->ShowChestForAllStars());
    CollectStars(0);
    // Island 1 is left out on purpose: islands 0 and 2 must count without it, and it brings a
    // chest of its own at the end.
    CollectStars(2);
    ASSERT_TRUE(chests->ProcessQueuedRewards());
    ASSERT_EQ(Owed::Open().size(), 1u) << "both share one";
    // A copy, because the entry leaves the record once the chest is paid, while the count is still
    // compared after that.
    const std::vector<ChestPrizeData> prizes = Owed::Open()[0].reward.chest.prizes;
    ASSERT_EQ(prizes.size(), 1u);
    EXPECT_GE(prizes[0].count, 10);
    OpenTheChest();
    EXPECT_EQ(Count(coins), prizes[0].count);
    EXPECT_FALSE(chests->ShowChestForAllStars());
    CollectStars(1);
    EXPECT_TRUE(chests->ShowChestForAllStars());
}

TEST_F(Chests, AVideoDoublesTheChestForWhichItWasWatched) {
    Videos videos;
    RewardChestManager::Win("daily 1", {.chest = {{{coins, 7}}}, .chestMaterial = ChestType::dailyChallengeReward});
    chests->ProcessQueuedRewards();
    OpenTheChest();
    Dialog()->OnClickDoubleRewards();
    Dialog()->OnClickDoubleRewards();
    EXPECT_EQ(videos.ordered, "dailyChallengeReward for coins");
    GUIManager::DisableGUI(GUI_ChestRewardDialog);
    // By the time the video ends another chest is on the screen. Only the first one may be
    // doubled, and only once: 7 + 7 = 14, with nothing from the 1000.
    RewardChestManager::Win("other", {.chest = {{{coins, 1000}}}});
    chests->ProcessQueuedRewards();
    videos.end(true);
    videos.end(true);
    Frames(2);
    EXPECT_EQ(Count(coins), 14);
}

TEST_F(Chests, AVideoCallsBackOnceWhateverHappens) {
    Videos videos;
    std::vector<bool> answers;
    const auto watch = [&] {
        WatchVideo("Life", {.reason = "life", .contents = {{coins, 3}}}, [&](bool paid) { answers.push_back(paid); });
    };
    watch();
    EXPECT_EQ(Clock::Scale(), 0) << "the level waits";
    videos.end(false);
    Frames(2);
    EXPECT_EQ(Clock::Scale(), 1);
    EXPECT_THAT(answers, testing::ElementsAre(false));

    watch();  // says nothing for long
    // Four frames of 60 seconds pass without a word from the video, after which the caller is told
    // false and the wait is over.
    for (int i = 0; i < 4; ++i) Frames(1, 60);
    EXPECT_THAT(answers, testing::ElementsAre(false, false));
    // The caller has had its answer and gets no second one, but the 3 coins are still paid.
    videos.end(true);
    Frames(2);
    EXPECT_EQ(answers.size(), 2u);
    EXPECT_EQ(Count(coins), 3) << "late, but earned";

    videos.isReady = false;
    // With no video ready the answer comes at once, without a frame in between.
    watch();
    EXPECT_EQ(answers.size(), 3u);
}

TEST_F(Chests, TheOlderScreenSpinsAReelAndPaysWhatWasDrawn) {
    chests->screen = &SRResources::CanvasScreens::GUI_OpenChestDialog;
    RewardChestManager::Win("daily", {.chestMaterial = ChestType::bronzeDailyReward});
    // No contents were given, so the prize was drawn within Win(). It is read before the dialog
    // opens, and the reel has to end on the same one.
    const ChestPrizeData prize = Owed::Open()[0].reward.chest.prizes[0];
    const int before = Count(prize.item);
    ASSERT_TRUE(chests->ProcessQueuedRewards());
    // Dialog() looks only for the newer screen, so this one is fetched directly. For the same
    // reason the test closes it itself at the end.
    auto* dialog = GUIManager::ShowGUI<UIChestRewardDialog>(*chests->screen);
    Frames(5);
    dialog->OnClickOpenChest();
    dialog->OnClickPlayOpenAnimation();
    Frames(80);
    EXPECT_EQ(Count(prize.item), before + prize.count);
    EXPECT_TRUE(dialog->Host().FindDeep("collect")->IsActive());
    EXPECT_FALSE(dialog->Host().FindDeep("reel")->IsActive());
    GUIManager::DisableGUI(*chests->screen);
}

TEST_F(Chests, ABubbleShowsWhatAChestHoldsInReadingOrder) {
    Object* made = Template::Make("chests/ContentsBubble");
    made->SetActive(true);
    auto* bubble = made->Get<ChestContentsBubble>();
    bubble->SetChestData({{{joker, 2}, {coins, 50}}});
    EXPECT_FALSE(made->FindChild("bubble")->IsActive());
    bubble->OnClick();
    EXPECT_TRUE(made->FindChild("bubble")->IsActive());
    EXPECT_EQ(made->FindChild("bubble")->Get<Sprite>()->size.x, 279);
    const bool fromTheRight = Localization::ReadsFromTheRight();
    // prize1 is the leftmost place. Reading from the left it holds the first prize, 2 jokers;
    // reading from the right the order is turned round and the 50 coins stand there.
    EXPECT_EQ(made->FindDeep("prize1")->GetInChildren<Label>()->text, fromTheRight ? "+50" : "+2");
    EXPECT_FALSE(made->FindDeep("prize3")->IsActive());
}
