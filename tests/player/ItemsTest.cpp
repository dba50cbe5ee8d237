/*
 * Checks how items are read from text and how they are named, described and drawn. The text
 * language is a setting of the whole process, so the test that walks through the languages ends by
 * choosing English before it reads suffixes.
 */
#include "player/inventory/Items.h"

#include <gtest/gtest.h>

#include "core/GameConstants.h"
#include "player/inventory/GameplaySettings.h"
#include "ui/text/Localization.h"

using Item = VorlandexInventoryItem;

TEST(Items, AreReadByTheirExactNames) {
    Item item = Item::joker;
    // Names are compared with their case. A failed read still overwrites the target, here joker
    // with coins, so callers must look at the result before they use the item.
    EXPECT_FALSE(Items::ParseItem("Coins", item));
    EXPECT_EQ(item, Item::coins);
    EXPECT_TRUE(Items::ParseItem("Sunchest", item));
    EXPECT_EQ(item, Item::Sunchest);
}

TEST(Items, ListsLeaveOutWhatCannotBeRead) {
    EXPECT_EQ(Items::ParseItems("joker,gem,lives"), (std::vector{Item::joker, Item::lives}));
    // Spaces around a number are accepted, while words and empty entries are dropped without a
    // gap. Zero and negative numbers are values like others and stay.
    EXPECT_EQ(Items::ParseIntegers("3, 12 ,x,,-1,0"), (std::vector{3, 12, -1, 0}));
    EXPECT_EQ(Items::ParseFloats("0.5,soon,2"), (std::vector{0.5f, 2.0f}));
    EXPECT_TRUE(Items::ParseIntegers("").empty());
}

TEST(Items, WhatIsSoldHasANameInEveryLanguage) {
    const GameplaySettings settings;
    for (std::string_view language : GameConstants::SUPPORTED_LANGUAGES) {
        Localization::SetLanguage(language);
        for (const auto& [item, name] : enumMembers<Item>) {
            // Items without a power-up setting are passed over, and so is unlockAnagram, so
            // neither needs a name here.
            if (!settings.GetPowerUpSetting(item) || item == Item::unlockAnagram) continue;
            EXPECT_EQ(Items::GetLocalizedName(item).find("needsToBuy"), std::string::npos) << language << " " << name;
            EXPECT_EQ(Items::GetLocalizedDescription(item).find("needsToBuy"), std::string::npos) << language << name;
        }
    }
    Localization::SetLanguage("English");
    EXPECT_EQ(Items::GetSuffix(Item::joker, 3), "X3");
    EXPECT_EQ(Items::GetSuffix(Item::unlimitedLives, 2), "2h");
}

TEST(Items, HaveTheirOwnSprites) {
    EXPECT_EQ(Items::GetSpriteName(Item::lives), "powerUpIcon_lives");
    // The sprite name takes the item in lower case, although its exact name begins with a capital.
    EXPECT_EQ(Items::GetSpriteName(Item::Sunchest), "powerUpIcon_sunchest");
    EXPECT_FALSE(Items::IsPowerUp(Item::Sunchest));
    EXPECT_TRUE(Items::IsPowerUp(Item::unlimitedLives));
}
