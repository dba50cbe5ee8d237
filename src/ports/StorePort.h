// Purchases for money.
#pragma once

struct StorePort {
    virtual ~StorePort() = default;
    virtual bool IsOpen() const { return false; }  // products have prices, and can be bought
    virtual bool HasActiveSubscription() const { return false; }
    virtual bool OffersSubscription() const { return false; }
};
