/*
 * Checks how items and lists are read from text, and which sprite an item has and whether it is a
 * power-up.
 */
#include "play/inventory/Items.h"

#include <gtest/gtest.h>

using Item = VorlandexInventoryItem;

TEST(Items, AreReadByTheirExactNames) {
    Item item = Item::joker;
    // Case matters. A failed read still writes to the item: joker is replaced by coins.
    EXPECT_FALSE(Items::ParseItem("Coins", item));
    EXPECT_EQ(item, Item::coins);
    EXPECT_TRUE(Items::ParseItem("Sunchest", item));
    EXPECT_EQ(item, Item::Sunchest);
}

TEST(Items, ListsLeaveOutWhatCannotBeRead) {
    EXPECT_EQ(Items::ParseItems("joker,gem,lives"), (std::vector{Item::joker, Item::lives}));
    // The x and the empty entry drop out, while negative numbers and zero stay, in their order.
    EXPECT_EQ(Items::ParseIntegers("3,x,,-1,0"), (std::vector{3, -1, 0}));
    EXPECT_EQ(Items::ParseFloats("0.5,soon,2"), (std::vector{0.5f, 2.0f}));
    EXPECT_TRUE(Items::ParseIntegers("").empty());
}

TEST(Items, HaveTheirOwnSprites) {
    EXPECT_EQ(Items::GetSpriteName(Item::lives), "powerUpIcon_lives");
    EXPECT_EQ(Items::GetSpriteName(Item::Sunchest), "powerUpIcon_sunchest");
    EXPECT_FALSE(Items::IsPowerUp(Item::Sunchest));
    EXPECT_TRUE(Items::IsPowerUp(Item::unlimitedLives));
}
