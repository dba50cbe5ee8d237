// The power goes at any moment around a purchase: whatever has been paid for is there at the next start, once.
#include "tests/PowerCut.h"

#include <random>

#include "tests/store/StoreTest.h"

TEST_F(StoreTest, WhatTheShopWasToldOutlivesAPowerCut) {
    PowerCut power(folder);
    Begin();
    const auto isCharged = [] {
        return Files::Read(Quorvane::LocalShop::StateFile()).value_or("").find("transaction") != std::string::npos;
    };
    std::mt19937 random(3);
    int told = 0;
    for (int round = 0, rounds = PowerCut::Rounds(20); round < rounds; ++round) {
        const int before = Coins();
        Purchase(*inventory, {.reason = "a pack", .contents = {{Item::coins, 60}}, .product = "coins_3"},
                 PurchaseLocation::BUNDLE, [](bool) {});
        Frames(static_cast<int>(random() % 25));
        const bool isTold = Coins() > before && !isCharged();
        const int due = before + (isTold || isCharged() ? 60 : 0);
        told += isTold;
        const PowerCut::Files left = power.Left();
        World::Clear();
        Preferences::Close();
        power.Leave(left);
        for (int start = 0; start < 2; ++start) {
            Begin();
            Frames(5);
            ASSERT_EQ(Coins(), due) << "cut " << round << ", start " << start;
        }
    }
    EXPECT_GT(told, 0);
}
