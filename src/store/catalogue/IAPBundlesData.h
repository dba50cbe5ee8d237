// The shelves of the shop: coin packs and bundles, as the settings fill them.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "store/catalogue/BundleData.h"

struct IAPBundlesData {
    std::vector<CoinBundleData> CoinBundles;
    std::vector<BulkBundleData> BulkBundles;
    // How many cards stand on a shelf, before and after the player asks for more.
    int CoinBundlesScreenLimit = 0;
    int ExpandedCoinBundlesScreenLimit = 0;
    int BulkBundlesScreenLimit = 0;
    int ExpandedBulkBundlesScreenLimit = 0;
    bool isInitialized = false;

    static const IAPBundlesData& Get();
    static void InitDynamicData();  // reads the settings

    std::vector<std::string> Products() const;
    const BundleData* GetProductByID(std::string_view product) const;
    int GetCoinsNumber(std::string_view product) const;  // 0: no coin pack

    // "coins_4" of "coins_4_discount20".
    static std::string_view GetUndiscountedItem(std::string_view product);
};
