/*
 * Runs purchases, uses and timed refills through the fixture's inventory and checks the counts,
 * log lines and notifications that come out. Time moves only when a test moves it, through frames,
 * absences, restarts or a shifted wall clock, so refill periods can be checked to the second.
 * Preferences, remote values, the analytics port and notification listeners are shared by the
 * whole process, which is why some tests put them back at their end.
 */
#include "player/inventory/InventoryManager.h"

#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"
#include "player/inventory/FreeHeartsData.h"
#include "ports/AnalyticsPort.h"
#include "ports/Port.h"
#include "tests/player/PlayerTest.h"

using namespace std::chrono_literals;
using Item = VorlandexInventoryItem;

namespace {

// Collects the payloads of one notification type in the order they arrive. The constructor
// registers its own address and the destructor removes it, so a Hearer must stay where it was
// built. Payload has to be the type that the notification carries: an item for InventoryUpdated,
// an int for VirtualCurrencySpend.
template <class Payload = Item>
struct Hearer {
    explicit Hearer(NotificationType type) { NotificationCenter::AddListener({this, &Hearer::Hear}, type); }
    ~Hearer() { NotificationCenter::RemoveReceiver(this); }
    void Hear(const Notification& note) { items.push_back(note.Get<Payload>()); }
    std::vector<Payload> items;
};

}  // namespace

using InventoryManagerTest = PlayerTest;

TEST_F(InventoryManagerTest, BeginsWithFullRefillsAndNothingElse) {
    EXPECT_EQ(inventory->GetInventoryJSON(),
              R"({"removeSingleTilePowerUp":1,"joker":1,"lives":5,"findLongestWord":1})");
    // The three single power-ups add up to 3, so the five lives are not counted as power-ups.
    EXPECT_EQ(inventory->GetTotalPowerUpsAvailable(), 3);
}

TEST_F(InventoryManagerTest, AnExchangeHappensWholeOrNotAtAll) {
    inventory->AddToItem("test", Item::coins, 10);
    const Hearer updated(NotificationType::InventoryUpdated);
    const Hearer<int> spent(NotificationType::VirtualCurrencySpend);
    EXPECT_FALSE(inventory->Exchange("test", {{Item::joker, 3}, {Item::coins, -11}}));
    // Each -6 alone could be paid from 10 coins, but together they need 12. Changes to the same
    // item within one exchange therefore have to be judged by their sum.
    EXPECT_FALSE(inventory->Exchange("test", {{Item::coins, -6}, {Item::coins, -6}}));
    EXPECT_EQ(inventory->GetItemCount(Item::joker), 1);
    EXPECT_EQ(inventory->GetItemCount(Item::coins), 10);
    EXPECT_TRUE(updated.items.empty() && spent.items.empty());

    const Log::Capture log;
    // Spending down to exactly zero is allowed. Listeners then hear of each changed item in the
    // order of the list, and the spending notice carries the positive amount, 10.
    EXPECT_TRUE(inventory->Exchange("chest of day 3", {{Item::joker, 3}, {Item::coins, -10}}));
    EXPECT_TRUE(log.Has("Exchanged for chest of day 3: joker 1 -> 4, coins 10 -> 0"));
    // With no coins left this is refused, and the refusal holds a text key instead of just a
    // failure. It also adds nothing to what the two Hearers have collected.
    EXPECT_EQ(inventory->SubToItem("extra moves", Item::coins, 1).refusal, "coinShop.title");
    EXPECT_TRUE(log.Has("Refused for extra moves: coins 0 (-1)"));
    EXPECT_EQ(inventory->GetItemCount(Item::joker), 4);
    EXPECT_EQ(updated.items, (std::vector{Item::joker, Item::coins}));
    EXPECT_EQ(spent.items, std::vector{10});
}

TEST_F(InventoryManagerTest, AnUnreadableDateCostsOnlyItself) {
    inventory->Consume(Item::lives, false);
    inventory->Consume(Item::joker, false);
    // Overwrites the stored refill date of the lives with text that is no date. After the restart
    // and a day away, the lives must still be refilled, and the joker, whose own date is intact,
    // must come back as usual.
    QXPrefs::SetString("TIMESTAMP_lives", "yesterday");
    const Log::Capture log;
    StartGame();
    ComeBackAfter(24h);
    EXPECT_EQ(inventory->GetItemCount(Item::lives), 5);
    EXPECT_EQ(inventory->GetItemCount(Item::joker), 1);
}

TEST_F(InventoryManagerTest, HugeCountsAreHeldNotWrapped) {
    // Two of these additions alone make 4,000,000,000, more than a 32-bit int can hold. The count
    // stops at 100,000,000 instead of turning negative.
    for (int i = 0; i < 3; ++i) inventory->AddToItem("test", Item::coins, 2'000'000'000);
    EXPECT_EQ(inventory->GetItemCount(Item::coins), 100'000'000);
}

TEST_F(InventoryManagerTest, NothingIsConsumedThatIsNotHeld) {
    // Writes down the event name with the first item and amount of the change. Only the joker
    // shows up: the gem was refused because none was held, and the life was used up without an
    // event.
    struct Reports : AnalyticsPort {
        void SendEvent(std::string_view name, const AnalyticsProperties&, const EconomyChange& change) override {
            events.push_back(Text(name, " ", change[0].name, " ", change[0].value));
        }
        std::vector<std::string> events;
    } reports;
    Analytics::Register(&reports);
    EXPECT_FALSE(inventory->Consume(Item::placeGemPowerUp, false));
    EXPECT_TRUE(inventory->Consume(Item::joker, false));
    EXPECT_TRUE(inventory->Consume(Item::lives, true));
    EXPECT_EQ(reports.events, std::vector<std::string>{"inventory_item_consumed joker -1"});
    // The port is a local object, so its pointer has to be withdrawn before the test returns.
    Analytics::Register(nullptr);
}

TEST_F(InventoryManagerTest, EquippedItemsAreConsumedInTheOrderChosen) {
    for (Item item : {Item::beginWithBomb, Item::beginWithGem, Item::joker}) {
        inventory->AddToItem("test", item, 1);
        inventory->ToggleEquip(item);
    }
    // A second toggle takes the joker off again, so only the bomb and the gem stay equipped, in
    // the order in which they were chosen.
    inventory->ToggleEquip(Item::joker);
    const Hearer consumed(NotificationType::ConsumedEquippedItem);
    const Log::Capture log;
    // With false the items are used up but stay equipped, even at a count of 0. The later call
    // with true empties the list. The Hearer listens through both calls and ends with two items,
    // not four.
    inventory->ConsumeEquipItems(false);
    inventory->Consume(Item::joker, false);
    EXPECT_TRUE(log.Has("Exchanged for starting a level: beginWithGem 1 -> 0"));
    EXPECT_TRUE(log.Has("Exchanged for use in a level: joker"));
    EXPECT_EQ(inventory->Equipped(), (std::vector{Item::beginWithBomb, Item::beginWithGem}));

    inventory->AddToItem("test", Item::beginWithBomb, 1);
    inventory->AddToItem("test", Item::beginWithGem, 1);
    inventory->ConsumeEquipItems(true);
    EXPECT_TRUE(inventory->Equipped().empty());
    EXPECT_EQ(consumed.items, (std::vector{Item::beginWithBomb, Item::beginWithGem}));
}

TEST_F(InventoryManagerTest, LivesComeBackOneByOneWhilePlayingAndAway) {
    inventory->Consume(Item::lives, true);
    Frames(1, 600);
    inventory->Consume(Item::lives, true);
    // The period is 1800 seconds and began with the first life used. 600 of them have passed, so
    // 1200 are left although a second life is gone.
    EXPECT_EQ(inventory->GetSecondsToReplenish(Item::lives), 1200) << "the second use does not restart the period";
    // Another 1200 seconds complete the first period: 3 lives become 4. The next life needs a full
    // period of its own, which is why 29 minutes away bring nothing and the 30th minute does.
    Frames(2, 600);
    EXPECT_EQ(inventory->GetItemCount(Item::lives), 4);
    ComeBackAfter(29min);
    EXPECT_EQ(inventory->GetItemCount(Item::lives), 4);
    ComeBackAfter(1min);
    EXPECT_EQ(inventory->GetItemCount(Item::lives), 5);
    EXPECT_EQ(inventory->GetSecondsToReplenish(Item::lives), 0);
}

TEST_F(InventoryManagerTest, AWeekOfPlayingEveryEightHours) {
    // Each visit earns 2 * 5 * 3 = 30 coins and spends 15 on three gems, one of which is used.
    // After 21 visits, seven days, that leaves 315 coins and 42 gems.
    constexpr int price = 5, stack = 3;
    int visits = 0;
    for (; visits < 21; ++visits) {
        SCOPED_TRACE(visits);
        EXPECT_EQ(inventory->GetItemCount(Item::lives), 5);
        EXPECT_EQ(inventory->GetItemCount(Item::joker), 1);
        // 8 and 16 hours are too short for this item and 24 are enough, so it is there on visits
        // 0, 3, 6 and so on.
        EXPECT_EQ(inventory->GetItemCount(Item::findLongestWord), visits % 3 == 0) << "one a day";

        while (lives->CanPlay()) lives->ConsumeLife();
        inventory->Consume(Item::joker, false);
        inventory->Consume(Item::findLongestWord, false);
        inventory->AddToItem("test", Item::coins, 2 * price * stack);
        EXPECT_TRUE(inventory->Exchange("test", {{Item::coins, -price * stack}, {Item::beginWithGem, stack}}));
        // Toggling equips the gem on each visit only because ConsumeEquipItems(true) emptied the
        // list on the visit before. If it stayed equipped, every second toggle would take it off.
        inventory->ToggleEquip(Item::beginWithGem);
        inventory->ConsumeEquipItems(true);
        ComeBackAfter(8h);
    }
    EXPECT_EQ(inventory->GetItemCount(Item::coins), visits * price * stack);
    EXPECT_EQ(inventory->GetItemCount(Item::beginWithGem), visits * (stack - 1));
}

TEST_F(InventoryManagerTest, AWallClockThatIsMovedNeitherFreezesNorFills) {
    inventory->Consume(Item::lives, true);
    inventory->Consume(Item::lives, true);
    for (const auto move : {-48h, 96h, -24h}) {
        SCOPED_TRACE(move.count());
        MoveWallClock(move);
        // Each move is followed by 2 seconds of frames and a minute away, 186 seconds over the
        // three moves. With the 27 minutes at the end that makes 1806, just past the period of
        // 1800, so one life returns and the days by which the clock jumped count for nothing.
        Frames(2, 1);
        EXPECT_EQ(inventory->GetItemCount(Item::lives), 3);
        ComeBackAfter(1min);
        EXPECT_EQ(inventory->GetItemCount(Item::lives), 3);
    }
    ComeBackAfter(27min);
    EXPECT_EQ(inventory->GetItemCount(Item::lives), 4);
}

TEST_F(InventoryManagerTest, TimeCountsWhileTheDeviceIsOffAndRefillsSurviveAClockThatIsBehind) {
    inventory->Consume(Item::lives, true);
    inventory->Consume(Item::lives, true);
    Clock::DriveByHand(Clock::Utc() + 30min);
    StartGame();
    EXPECT_EQ(inventory->GetItemCount(Item::lives), 4);
    // The clock now stands two days before the stored dates. The life already regained must stay,
    // and the next one must come after an ordinary 30 minutes, not after the clock has caught up.
    Clock::DriveByHand(Clock::Utc() - 48h);
    StartGame();
    EXPECT_EQ(inventory->GetItemCount(Item::lives), 4);
    ComeBackAfter(30min);
    EXPECT_EQ(inventory->GetItemCount(Item::lives), 5);
}

TEST_F(InventoryManagerTest, RemoteRulesHoldAtOnce) {
    inventory->Consume(Item::lives, true);
    // One life is gone when the rule changes, so 4 are left. At 60 seconds a life, 180 seconds
    // bring three more and reach the new maximum of 7.
    RemoteValues::Replace("Items", Json{{"lives", "3,0,true,7,60"}});
    GameplaySettings::Instance()->ApplyRemoteValues();
    Frames(1, 180);
    Frames(1, 1);
    EXPECT_EQ(inventory->GetItemCount(Item::lives), 7);
    RemoteValues::ReturnToBuiltIn();
}

TEST_F(InventoryManagerTest, WhatWasFullIsRefilledToAMaximumThatIsRaised) {
    RemoteValues::LetAllRead();
    RemoteValues::Take({{"Items", {{"lives", "3,0,true,7,1800"}}}});
    RemoteValues::LetAllRead();
    // A higher maximum gives nothing at once. The lives were full at 5 and had no period running,
    // yet they now climb by one per 1800 seconds, to 6 and 7, and stop there.
    EXPECT_EQ(inventory->GetItemCount(Item::lives), 5);
    for (const int count : {6, 7, 7}) {
        Frames(1, 1800);
        Frames(1, 1);
        EXPECT_EQ(inventory->GetItemCount(Item::lives), count);
    }
}

TEST_F(InventoryManagerTest, FirstLaunchCoinsAreGivenOnce) {
    const Log::Capture log;
    for (int i = 0; i < 2; ++i) NotificationCenter::Post(NotificationType::FirstLaunchCoinsApplierReady, 30);
    EXPECT_TRUE(log.Has("Exchanged for the first coins: coins 0 -> 30"));
    // The second post was ignored within one run. The restart shows that the gift is also
    // remembered in what is stored, not just in memory.
    StartGame();
    NotificationCenter::Post(NotificationType::FirstLaunchCoinsApplierReady, 30);
    EXPECT_EQ(inventory->GetItemCount(Item::coins), 30);
}

TEST_F(InventoryManagerTest, PlayingCostsALifeUnlessWonOrUnlimited) {
    lives->ConsumeLife();
    EXPECT_EQ(lives->Lives(), 4);
    // A life is taken when play begins and given back by a win. The second win finds 5 lives and
    // must not make a sixth.
    NotificationCenter::Post(NotificationType::GameWon);
    EXPECT_EQ(lives->Lives(), 5);
    NotificationCenter::Post(NotificationType::GameWon);
    EXPECT_EQ(lives->Lives(), 5);

    while (lives->CanPlay()) lives->ConsumeLife();
    EXPECT_EQ(lives->Lives(), 0);
    inventory->AddToItem("test", Item::unlimitedLives, 3);
    // The count of this item is in hours: 3 become 10800 seconds. While they run, playing is
    // possible with 0 lives and takes none, so the count does not fall below zero.
    EXPECT_EQ(FreeHeartsData::SecondsLeft(), 3 * 60 * 60);
    EXPECT_TRUE(lives->CanPlay());
    lives->ConsumeLife();
    EXPECT_EQ(lives->Lives(), 0);
}
