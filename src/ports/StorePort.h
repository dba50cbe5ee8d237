// Purchases for money.
#pragma once

#include <string_view>

struct StorePort {
    virtual ~StorePort() = default;
    // Whether NeedsMoreVirtualCurrency opens the packs of coins.
    virtual bool SellsCoins() const { return false; }
    virtual bool HasActiveSubscription() const { return false; }
    virtual int GetCoinsNumber(std::string_view /*productId*/) const { return 0; }  // 0: no coin pack
    // Answers with FirstLaunchCoinsApplierReady when coins are due.
    virtual void StartFirstLaunchWallet() {}
};
