// One thing on the shelves of the shop, sold for money. The settings describe it in short texts of fields and commas;
// nobody behind these readers counts them.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/time/Windows.h"
#include "player/inventory/Offer.h"
#include "store/catalogue/IAPProduct.h"

struct BundleData {
    enum class BundleType { COINS, BULK };
    enum class BulkBundleType { UNLIMITED, EXCLUSIVE, MILESTONE };  // always, between two dates, for a while
    enum class AdType { NONE, MOST_POPULAR, MOST_VALUABLE };        // the badge of its card
    struct GlobalTime {
        Moment StartDate = {};
        Moment EndDate = {};
    };

    std::string ProductID;
    int Priority = 0;  // the lowest stands first
    bool Enabled = false;
    std::vector<ChestPrizeData> Items;
    int Discount = 0;  // in percent, for the badge
    BundleType Bundletype = BundleType::COINS;
    int ActivationLevel = 0;  // levels that must be won
    int PurchaseLimit = 0;    // 0: none
    bool IsPayer = false;     // only for those who have bought something
    float LocalTime = 0;      // of a milestone bundle, in minutes
    GlobalTime globalTime;    // of an exclusive one, by the device's clock
    BulkBundleType bulkBundleType = BulkBundleType::UNLIMITED;
    std::string SpriteName;
    AdType adType = AdType::NONE;

    // For this player, now. Needs the shop's price.
    bool ShouldBeActive() const;
    // None where time doesn't matter. A milestone bundle's time begins when it is first asked for.
    std::optional<TimeWindow> AvailableTime() const;

    int GetPurchasesAmount() const;
    void AddPurchase() const;
    Offer ToOffer() const { return {.reason = ProductID, .contents = Items, .product = ProductID}; }
};

struct CoinBundleData : BundleData {
    // "enabled,price,discount,coins,priority,product"
    static CoinBundleData Parse(std::string_view text);
};

struct BulkBundleData : BundleData {
    // The fields are listed where they are read. Contents: "coins_55,joker_4".
    static BulkBundleData Parse(std::string_view options, std::string_view contents);
};

// "coins_130,joker_5" of bundles that campaigns send; names in any letter case. What can't be read is left out and
// told.
std::vector<ChestPrizeData> ParseBundleItems(std::string_view text);
