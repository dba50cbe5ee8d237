// Purchases for money.
#pragma once

#include <string_view>
#include <vector>

#include "ports/RewardChest.h"

struct StorePort {
    virtual ~StorePort() = default;
    virtual bool IsOpen() const { return false; }    // products have prices, and can be bought
    virtual bool IsSaleOn() const { return false; }  // coin packs are cheaper for a while
    virtual bool IsOnItsWay(std::string_view /*product*/) const { return false; }  // paid for, and not confirmed yet
    virtual bool HasActiveSubscription() const { return false; }
    virtual bool OffersSubscription() const { return false; }
    // For money, with these things; without any the product brings what the shop sells under its name. Reports name
    // the offer of the campaign that asks.
    virtual void BuyByLink(std::string_view /*product*/, const std::vector<ChestPrizeData>& /*contents*/,
                           const std::string& /*offer*/) {}
};
