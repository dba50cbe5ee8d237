// Purchases for money.
#pragma once

struct StorePort {
    virtual ~StorePort() = default;
    virtual bool IsOpen() const { return false; }  // products have prices, and can be bought
    virtual bool IsSaleOn() const { return false; }  // coin packs are cheaper for a while
    virtual bool HasActiveSubscription() const { return false; }
    virtual bool OffersSubscription() const { return false; }
};
