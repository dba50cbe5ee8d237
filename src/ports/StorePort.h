// Purchases for money.
#pragma once

#include <string_view>
#include <vector>

#include "ports/RewardChest.h"

struct StorePort {
    virtual ~StorePort() = default;
    // Whether NeedsMoreVirtualCurrency opens the packs of coins.
    virtual bool SellsCoins() const { return false; }
    virtual bool HasActiveSubscription() const { return false; }
    virtual int GetCoinsNumber(std::string_view /*productId*/) const { return 0; }  // 0: no coin pack
    // A product for money, with these things. Without any it brings what the shop itself sells under that name.
    virtual void BuyByLink(std::string_view /*product*/, const std::vector<ChestPrizeData>& /*contents*/) {}
    // Answers with FirstLaunchCoinsApplierReady when coins are due.
    virtual void StartFirstLaunchWallet() {}
};
