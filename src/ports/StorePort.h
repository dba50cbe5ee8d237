// Purchases for money.
#pragma once

#include <string_view>
#include <vector>

#include "ports/RewardChest.h"

struct StorePort {
    virtual ~StorePort() = default;
    virtual bool IsOpen() const { return false; }    // products have prices, and can be bought
    virtual bool IsSaleOn() const { return false; }  // coin packs are cheaper for a while
    virtual bool HasActiveSubscription() const { return false; }
    // A product for money, with these things. Without any it brings what the shop itself sells under that name.
    virtual void BuyByLink(std::string_view /*product*/, const std::vector<ChestPrizeData>& /*contents*/) {}
    virtual bool OffersSubscription() const { return false; }
};
