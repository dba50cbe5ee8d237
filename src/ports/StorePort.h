// Purchases for money.
#pragma once

struct StorePort {
    virtual ~StorePort() = default;
    virtual bool IsOpen() const { return false; }  // products have prices, and can be bought
    // Whether NeedsMoreVirtualCurrency opens the packs of coins.
    virtual bool SellsCoins() const { return false; }
    virtual bool HasActiveSubscription() const { return false; }
    // Answers with FirstLaunchCoinsApplierReady when coins are due.
    virtual void StartFirstLaunchWallet() {}
};
