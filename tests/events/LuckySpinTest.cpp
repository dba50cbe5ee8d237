// The wheel of prizes: its chances, its prices, and that a prize is paid once, whatever becomes of the game.
#include "events/luckyspin/LuckySpinManager.h"

#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include <map>

#include "core/net/ConnectivityPollManager.h"
#include "core/settings/RemoteValues.h"
#include "player/stats/StatsManager.h"
#include "ports/Port.h"
#include "ports/RewardedVideoPort.h"
#include "tests/player/PlayerTest.h"

using enum VorlandexInventoryItem;
using testing::ElementsAre;

namespace {

// Takes the place of the advertisement: it is always ready and calls back before
// ShowRewardedVideoAd returns, with pays as the verdict.
struct PromptVideo : RewardedVideoPort {
    bool pays = true;
    bool RewardedAdReady() const override { return true; }
    void ShowRewardedVideoAd(std::string_view, std::string_view, const EconomyChange&,
                             std::function<void(bool)> callback) override {
        callback(pays);
    }
};

// Runs the wheel in a game that Begin can start again at any point. What a test expects after a
// second Begin must therefore have been stored, not just held by the manager.
class LuckySpin : public PlayerTest {
  protected:
    LuckySpin() {
        Port<RewardedVideoPort>::Register(&video);
        Begin();
    }
    ~LuckySpin() override {
        // Takes back the good ping from Begin: this many failures in a row count as a lost
        // connection, so the next test doesn't start with one.
        for (int i = 0; i < ConnectivityPollManager::FAILED_PINGS_DISCONNECTION_TRIGGER; ++i) network->hasPing(false);
        // The port holds a pointer to a member of this fixture, so it is cleared before the member
        // is destroyed.
        Port<RewardedVideoPort>::Register(nullptr);
        RemoteValues::ReturnToBuiltIn();
    }
    // The managers are added before the settings are let in, and the frame comes last, so a test
    // finds the wheel with its settings read.
    void Begin() {
        StartGame();
        Object& managers = Object::Create("spin");
        managers.Add<StatsManager>();
        spin = &managers.Add<LuckySpinManager>();
        // Asleep, it asks no server whether that is true.
        network = &Object::CreateInactive("network").Add<ConnectivityPollManager>();
        network->hasPing(true);
        RemoteValues::LetAllRead();
        Frames(1);
    }
    int Coins() const { return inventory->GetItemCount(coins); }

    PromptVideo video;
    LuckySpinManager* spin = nullptr;
    ConnectivityPollManager* network = nullptr;
};

}  // namespace

TEST_F(LuckySpin, EachPrizeComesAsOftenAsItsWeightSays) {
    LuckySpinData data;
    std::map<int, int> drawn;
    int all = 0;
    for (const SpinPrizeData& slot : data.GetRewardListData()) all += slot.weight;
    // Whole rounds only, because the counts are compared exactly. With weights adding up to 100
    // there would be 1000 rounds, and a weight of 7 would have to come 7000 times. Independent
    // draws would miss that; within a full round each slot has to come exactly as often as its
    // weight.
    const int rounds = 100'000 / all;
    for (int i = 0; i < rounds * all; ++i) ++drawn[data.GetRandomPrize()];
    for (int slot = 0; slot < static_cast<int>(LuckySpinData::slots); ++slot) {
        EXPECT_EQ(drawn[slot], rounds * data.GetRewardListData()[static_cast<std::size_t>(slot)].weight) << slot;
    }
}

TEST_F(LuckySpin, CoinTurnsGetDearerUntilTheNextVideo) {
    // The six turns cost 5 + 10 + 15 + 20 + 20 + 20 = 90, so none fails for want of coins.
    inventory->AddToItem("test", coins, 1000);
    std::vector<int> prices;
    for (int i = 0; i < 6; ++i) {
        prices.push_back(spin->currentSpinCost());
        ASSERT_TRUE(spin->BuySpinTokens());
    }
    EXPECT_THAT(prices, ElementsAre(5, 10, 15, 20, 20, 20));
    Begin();
    EXPECT_EQ(spin->currentSpinCost(), 5) << "the pause was over long ago";
}

TEST_F(LuckySpin, WithoutEnoughCoinsNothingTurns) {
    // Brings the purse to exactly 4, one short of the first price. The refusal must neither take
    // coins nor raise the price to 10.
    inventory->AddToItem("test", coins, 4 - Coins());
    EXPECT_FALSE(spin->BuySpinTokens());
    EXPECT_EQ(Coins(), 4);
    EXPECT_EQ(spin->currentSpinCost(), 5);
}

TEST_F(LuckySpin, AVideoThatPaysTakesTheTurnAndTimeBringsAnother) {
    int turns = 0;
    const auto count = [&turns](int) { ++turns; };
    video.pays = false;
    spin->SpinWithAD(count);
    Frames(2);
    EXPECT_EQ(spin->FreeSpins(), 1);
    video.pays = true;
    spin->SpinWithAD(count);
    Frames(2);
    // No free turn is left, so this call must not reach count, although the video would pay.
    spin->SpinWithAD(count);
    Frames(2);
    EXPECT_EQ(turns, 1);
    EXPECT_EQ(spin->FreeSpins(), 0);
    // The pause lasts 300 seconds: 290 is still too early, with room for the time the frames take,
    // and 11 more make 301.
    Clock::Advance(290);
    Frames(30);
    EXPECT_EQ(spin->FreeSpins(), 0);
    Clock::Advance(11);
    Frames(30);
    EXPECT_EQ(spin->FreeSpins(), 1);
}

TEST_F(LuckySpin, APriceBelowZeroPaysNothingOut) {
    Json settings = RemoteValues::Group("Lucky Spin");
    for (const char* price : {"costHCSpin_NonPayer", "scaleHCSpin_NonPayer", "maxHCSpin_NonPayer"}) {
        // A fresh copy for each price, so one value is wrong at a time. Paying a price of -50
        // would add 50 coins.
        Json lie = settings;
        lie[price] = -50;
        RemoteValues::Replace("Lucky Spin", lie);
        Begin();
        EXPECT_FALSE(spin->Settings().IsHCSpinEnabled()) << price;
        EXPECT_GE(spin->currentSpinCost(), 0);
    }
}

TEST_F(LuckySpin, AClockThatIsMovedBringsNoTurn) {
    spin->SpinWithAD([](int) {});
    Frames(2);
    // Against the true time the clock stands at -24, 0, +24 and 0 hours. After each restart nearly
    // the whole pause of 300 seconds must remain.
    for (const int hours : {-24, 24, 24, -24}) {
        MoveWallClock(std::chrono::hours(hours));
        Begin();
        EXPECT_EQ(spin->FreeSpins(), 0);
        EXPECT_GT(spin->getSecondsLeftForAd(), 290);
    }
}

TEST_F(LuckySpin, ATurnWhileTheClockWasAheadDelaysTheNextByOnePauseAtMost) {
    const auto now = Clock::Utc();
    // Ten years ahead, so the turn is stored with a time far in the future. Back in the present,
    // the wait must be cut to one pause instead of lasting those years.
    Clock::DriveByHand(now + std::chrono::hours(24 * 3650));  // the device is restarted with it, and again below
    Begin();
    spin->SpinWithAD([](int) {});
    Frames(2);
    ASSERT_EQ(spin->FreeSpins(), 0);
    Clock::DriveByHand(now);
    Begin();
    EXPECT_LE(spin->getSecondsLeftForAd(), 300);
    Clock::Advance(301);
    Frames(30);
    EXPECT_EQ(spin->FreeSpins(), 1);
}

TEST_F(LuckySpin, APrizeIsKeptWhenTheGameDiesWhileTheWheelTurns) {
    // Twelve equal slots of item, number and weight make the prize certain, whichever slot is
    // drawn.
    std::string twelveTimesThreeJokers = "joker,3,1";
    for (int i = 1; i < 12; ++i) twelveTimesThreeJokers += ",joker,3,1";
    RemoteValues::Replace(
        "Lucky Spin",
        Json{{"isEnabled_NonPayer", true}, {"costHCSpin_NonPayer", 5}, {"rewards_NonPayer", twelveTimesThreeJokers}});
    Begin();
    inventory->AddToItem("test", coins, 5 - Coins());
    const int jokers = inventory->GetItemCount(joker);
    ASSERT_TRUE(spin->BuySpinTokens());
    // Started anew right after the purchase, with no frame for the wheel to turn: both the price
    // and the prize must have been stored by then.
    Begin();
    EXPECT_EQ(inventory->GetItemCount(joker), jokers + 3);
    EXPECT_EQ(Coins(), 0);
}

TEST_F(LuckySpin, AListThatDoesNotFitTheWheelSwitchesItOff) {
    // Shows that the wheel is on with the built-in list, so the lists below are what switches it
    // off.
    EXPECT_TRUE(spin->IsEnabled());
    // None of them gives twelve groups of three. The last also holds a weight of 0, a number that
    // isn't one and a huge weight.
    for (const char* list : {"", "joker,1", "joker,1,5", "joker,1,0,joker,x,1,coins,1,999999999"}) {
        RemoteValues::Replace("Lucky Spin", Json{{"isEnabled_NonPayer", true}, {"rewards_NonPayer", list}});
        const Log::Capture log;
        Begin();
        EXPECT_FALSE(spin->IsEnabled()) << list;
        EXPECT_TRUE(log.Has("The lucky spin stays off: ")) << "whoever wrote the list reads why";
        EXPECT_FALSE(LuckySpinManager::AsFeature().sign());
    }
}
