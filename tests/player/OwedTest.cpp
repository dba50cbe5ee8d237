/*
 * Follows debts to the player from the moment they are added until they are paid. A debt is known
 * by its id: it can be added once and paid once, and the id stays known after payment and restart.
 * Chests are kept together in one queue text and other debts under keys of their own, but both are
 * listed and paid in the same way. The last test joins debts to offers, whose price is taken in
 * the same exchange.
 */
#include "player/inventory/Owed.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "player/inventory/Offer.h"
#include "tests/FullDisk.h"
#include "tests/player/PlayerTest.h"

namespace {

using Item = VorlandexInventoryItem;
using testing::ElementsAre;

Debt Coins(std::string id, int coins) {
    return {.id = std::move(id), .reason = "test", .reward = {.chest = {{{Item::coins, coins}}}}};
}

Debt Chest(std::string id, std::vector<ChestPrizeData> prizes) {
    // The title contains the character that separates chests in the stored queue, so it has to be
    // escaped on writing or the queue would break apart there.
    const RewardInfo reward{
        .title = "A | B", .text = "C", .chest = {std::move(prizes)}, .chestMaterial = ChestType::silver};
    return {.id = std::move(id), .reason = "test", .reward = reward, .isChest = true};
}

std::vector<std::string> OpenIds() {
    std::vector<std::string> ids;
    for (const Debt& debt : Owed::Open()) ids.push_back(debt.id);
    return ids;
}

class OwedTest : public PlayerTest {
  protected:
    int Count(Item item) const { return inventory->GetItemCount(item); }
};

}  // namespace

TEST_F(OwedTest, IsPaidOnceAlsoAfterARestart) {
    KeepPreferencesInAFile();
    const std::string file = folder / "preferences";
    const int jokersBefore = Count(Item::joker);
    EXPECT_TRUE(Owed::Add(Coins("purchase 1", 60)));
    EXPECT_TRUE(Owed::Add(Chest("hunt 3", {{Item::joker, 2}, {Item::coins, 5}})));
    EXPECT_TRUE(Owed::Add(Coins("gift", 1)));
    EXPECT_FALSE(Owed::Add(Coins("purchase 1", 60)));
    // The id decides, not the contents: other prizes under a known id are refused too.
    EXPECT_FALSE(Owed::Add(Chest("hunt 3", {{Item::joker, 2}})));

    // Opening the file and starting again stands for a restart. The list keeps the order of
    // adding, with the chest between the two other debts.
    Preferences::Open(file);
    StartGame();
    EXPECT_THAT(OpenIds(), ElementsAre("purchase 1", "hunt 3", "gift"));
    EXPECT_FALSE(Owed::IsPaid("purchase 1"));
    EXPECT_TRUE(Owed::Pay("purchase 1"));
    EXPECT_TRUE(Owed::Pay("hunt 3"));
    EXPECT_FALSE(Owed::Pay("hunt 3"));

    Preferences::Open(file);
    StartGame();
    EXPECT_FALSE(Owed::Pay("purchase 1"));
    EXPECT_TRUE(Owed::IsPaid("purchase 1"));
    EXPECT_FALSE(Owed::Add(Coins("purchase 1", 60))) << "the shop says it again";
    EXPECT_THAT(OpenIds(), ElementsAre("gift"));
    // 60 coins from the purchase and 5 from the chest. The gift is still open and not yet in the
    // count.
    EXPECT_EQ(Count(Item::coins), 65);
    EXPECT_EQ(Count(Item::joker), jokersBefore + 2);
}

TEST_F(OwedTest, ChestsKeepTheirOldFormAndOldChestsAreTakenOver) {
    // A queue in the old form: chests without ids, separated by a bar, the middle one cut off. The
    // two whole ones still become debts with ids to pay them by, and the new chest joins them as
    // the third.
    QXPrefs::SetString(
        "chestsQueue",
        R"({"title":"A","subtitle":"","text":"","chest":{"prizes":[{"item":0,"count":5}]},"chestMaterial":0}|)"
        R"({"title":"dam|)"
        R"({"title":"B","subtitle":"","text":"","chest":{"prizes":[{"item":0,"count":7}]},"chestMaterial":2})");
    const Log::Capture quiet;
    ASSERT_TRUE(Owed::Add(Chest("hunt 3", {{Item::joker, 2}})));
    const std::vector<Debt> debts = Owed::Open();
    ASSERT_EQ(debts.size(), 3u);
    EXPECT_TRUE(Owed::Pay(debts[0].id));
    EXPECT_FALSE(Owed::Pay(debts[0].id));
    EXPECT_TRUE(Owed::Pay(debts[1].id));
    EXPECT_EQ(Count(Item::coins), 12);
    EXPECT_THAT(
        QXPrefs::GetString("chestsQueue"),
        testing::StartsWith(
            R"({"title":"A \u007c B","subtitle":"","text":"C","chest":{"prizes":[{"item":12,"count":2}]},"chestMaterial":1,)"));
    EXPECT_TRUE(Owed::Pay("hunt 3"));
    EXPECT_EQ(QXPrefs::GetString("chestsQueue"), "");
}

TEST_F(OwedTest, DamagedTextCostsOnlyItself) {
    for (const char* id : {"a", "b", "c"}) Owed::Add(Coins(id, 10));
    for (const char* damaged : {"", "{", "[]", "7", R"({"title":3})", R"({"id":"b","number":"x"})"}) {
        QXPrefs::SetString("owed b", damaged);
        const Log::Capture quiet;
        // The debt with the damaged text disappears from the list and cannot be paid, while its
        // neighbours are untouched. Its id is not taken for paid either, so it can be added again
        // below and the sum comes to 3 * 10 coins.
        EXPECT_THAT(OpenIds(), ElementsAre("a", "c"));
        EXPECT_FALSE(Owed::Pay("b"));
    }
    const Log::Capture quiet;
    EXPECT_TRUE(Owed::Add(Coins("b", 10))) << "whoever gave it still knows";
    for (const char* id : {"a", "b", "c"}) EXPECT_TRUE(Owed::Pay(id));
    EXPECT_EQ(Count(Item::coins), 30);
}

TEST_F(OwedTest, NobodyOutsideIsToldBeforeItIsOnTheDisk) {
    KeepPreferencesInAFile();
    Owed::Add(Coins("purchase 1", 60));
    {
        const Log::Capture quiet;
        const FullDisk disk;
        // The player gets the coins even though nothing can be stored. IsPaid stays false until
        // the payment is on the disk, so whoever asks, such as a shop, does not close the purchase
        // too early.
        EXPECT_TRUE(Owed::Pay("purchase 1"));
        EXPECT_FALSE(Owed::IsPaid("purchase 1"));
    }
    // Once the disk takes data again, the payment counts as stored without a second Pay.
    EXPECT_TRUE(Owed::IsPaid("purchase 1"));
}

TEST_F(OwedTest, APriceAndWhatItBringsAreOneExchange) {
    const Offer spin{.reason = "spin", .coins = 5};
    const auto owePrize = [] { Owed::Add(Coins("spin 1", 50)); };
    EXPECT_EQ(WhyNot(spin), "coinShop.title");
    // The price cannot be paid, so the callback must not run. Otherwise the prize would be owed
    // for nothing.
    EXPECT_FALSE(Buy(spin, owePrize));
    EXPECT_TRUE(Owed::Open().empty());
    EXPECT_TRUE(Buy({.reason = "gift", .contents = {{Item::coins, 5}}}));
    EXPECT_EQ(WhyNot(spin), "");
    // The 5 coins of the gift pay the price exactly. The coins go and the debt is added in one
    // step, so neither can be there without the other.
    EXPECT_TRUE(Buy(spin, owePrize));
    EXPECT_EQ(Count(Item::coins), 0);
    EXPECT_THAT(OpenIds(), ElementsAre("spin 1"));

    // An offer with a product costs real money. Buy refuses it and hands out none of the 60 coins.
    const Offer pack{.reason = "pack", .contents = {{Item::coins, 60}}, .product = "coins_3"};
    EXPECT_EQ(WhyNot(pack), "coinShop.offline");
    EXPECT_FALSE(Buy(pack)) << "money is not taken here";
}
