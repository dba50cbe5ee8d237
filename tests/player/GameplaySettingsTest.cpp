/*
 * Checks the settings of items, offers and chests, first as built in and then after a download
 * full of faulty values. Remote values take effect only when ApplyRemoteValues is called, so the
 * second test can note what held before and compare afterwards. The rule is that a faulty value
 * leaves the old one in place, while sound values beside it are still taken.
 */
#include "player/inventory/GameplaySettings.h"

#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "core/settings/RemoteValues.h"

using Item = VorlandexInventoryItem;

class GameplaySettingsTest : public testing::Test {
  protected:
    // The settings object is new for each test, but the remote values are shared by all and must
    // be put back.
    ~GameplaySettingsTest() override { RemoteValues::ReturnToBuiltIn(); }
    GameplaySettings settings;
};

TEST_F(GameplaySettingsTest, BuiltInValuesApplyOffline) {
    EXPECT_GT(settings.GetPowerUpSetting(Item::lives)->maxRechargingValue, 0);
    // An item without a setting gives a null pointer, so callers have to check before they use it.
    EXPECT_EQ(settings.GetPowerUpSetting(Item::unlimitedLives), nullptr);
    EXPECT_GT(settings.continueGameOfferPrice, 0);
    for (const auto type : {ChestType::gold, ChestType::sunChest}) EXPECT_FALSE(settings.GetChestLoot(type).empty());
    EXPECT_GT(settings.MaxMultiplayerWinPrize(), 0);
}

TEST_F(GameplaySettingsTest, NonsenseLeavesWhatHeld) {
    RemoteValues::Replace(
        "Items", Json{{"lives", "free,0,maybe,0,soon"}, {"joker", "-4,0,true,2,60"}, {"Nothing", "1,0,true,1,1"}});
    RemoteValues::Replace("IAP", Json{{"coinPackSizesForBuild631+", "1,2,3"}});
    RemoteValues::Replace("Continue Offer", Json{{"continueGameOfferPrice", "cheap"}, {"continueGameExtraMoves", 7}});
    RemoteValues::Replace("General Settings", Json{{"multiplierLetterProbabilities", "1,2,x,4"}});
    // Gold has two good entries and then a gap at item3, so item4 is not taken. In the first, gems
    // are read as coins.
    RemoteValues::Replace("Chest: Gold", Json{{"item1", "3,gems,5"}, {"item2", "2,joker,1"}, {"item4", "1,joker,1"}});
    RemoteValues::Replace("Chest: Silver", Json::object());
    RemoteValues::Replace("Chest: Bronze", Json{{"item1", "3,coins,0"}, {"item2", "3,coins,-5"}});
    // These are copies taken before the new values are applied. References would change along with
    // the settings and prove nothing.
    const auto silver = settings.GetChestLoot(ChestType::silver);
    const auto bronze = settings.GetChestLoot(ChestType::bronze);
    const auto weights = settings.level.multiplierLetterProbabilities;
    const PowerUpSetting lives = *settings.GetPowerUpSetting(Item::lives);
    const int jokersCost = settings.GetPowerUpSetting(Item::joker)->cost, price = settings.continueGameOfferPrice;
    const auto packs = settings.coinPacks;
    settings.ApplyRemoteValues();
    EXPECT_EQ(*settings.GetPowerUpSetting(Item::lives), lives);
    EXPECT_EQ(*settings.GetPowerUpSetting(Item::joker), (PowerUpSetting{jokersCost, true, 2, 60}));
    EXPECT_EQ(settings.continueGameOfferPrice, price);
    EXPECT_EQ(settings.level.continueGameExtraMoves, 7);
    EXPECT_EQ(settings.level.multiplierLetterProbabilities, weights);
    EXPECT_EQ(settings.coinPacks, packs);
    // Each entry is an amount, an item and a weight: "3,gems,5" becomes 3 coins of weight 5.
    EXPECT_EQ(settings.GetChestLoot(ChestType::gold),
              (std::vector<ChestLoot>{{{Item::coins, 3}, 5}, {{Item::joker, 2}, 1}}));
    EXPECT_EQ(settings.GetChestLoot(ChestType::silver), silver);
    // Weights of 0 and below count for nothing. That would leave the chest empty, so it keeps its
    // former loot.
    EXPECT_EQ(settings.GetChestLoot(ChestType::bronze), bronze);
}
