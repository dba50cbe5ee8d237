/*
 * Builds the shop's shelves from the remote settings and answers questions about them by product.
 * `InitDynamicData` fills a fresh object and puts it in place of the shared one that `Get` hands
 * out, so before its first run the lists are empty and `isInitialized` is false. Pointers from
 * `GetProductByID` lead into those lists and mustn't be kept across the next `InitDynamicData`.
 */
#include "store/catalogue/IAPBundlesData.h"

#include <algorithm>

#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"

namespace {

constexpr const char* bundlesGroup = "IAP Bundles";
constexpr int mostBundles = 100;

int Number(std::string_view key) { return RemoteValues::Get<int>(bundlesGroup, key); }
std::string TextOf(std::string_view key, int number) {
    return RemoteValues::Get<std::string>(bundlesGroup, Text(key, '_', number));
}

IAPBundlesData& Current() {
    static IAPBundlesData current;
    return current;
}

}  // namespace

const IAPBundlesData& IAPBundlesData::Get() { return Current(); }

void IAPBundlesData::InitDynamicData() {
    IAPBundlesData data;
    // Settings count from 1, as in "coinsBundle_1". The cap bounds the list when the count is far
    // too large, and a count of 0 or less leaves it empty.
    for (int i = 1; i <= std::min(Number("coinBundlesNumber"), mostBundles); ++i) {
        data.CoinBundles.push_back(CoinBundleData::Parse(TextOf("coinsBundle", i)));
    }
    for (int i = 1; i <= std::min(Number("bulkBundlesNumber"), mostBundles); ++i) {
        data.BulkBundles.push_back(
            BulkBundleData::Parse(TextOf("bulkBundleOptions", i), TextOf("bulkBundleContent", i)));
    }
    data.CoinBundlesScreenLimit = Number("coinsScreenLimit");
    data.ExpandedCoinBundlesScreenLimit = Number("coinsExpandedScreenLimit");
    data.BulkBundlesScreenLimit = Number("bulkBundleScreenLimit");
    data.ExpandedBulkBundlesScreenLimit = Number("bulkBundleExpandedScreenLimit");
    data.isInitialized = true;
    Current() = std::move(data);
}

std::vector<std::string> IAPBundlesData::Products() const {
    std::vector<std::string> products;
    for (const CoinBundleData& pack : CoinBundles) products.push_back(pack.ProductID);
    for (const BulkBundleData& bundle : BulkBundles) products.push_back(bundle.ProductID);
    // Entries without a product ID stay on their shelf, but their empty IDs aren't passed on.
    std::erase(products, "");
    return products;
}

const BundleData* IAPBundlesData::GetProductByID(std::string_view product) const {
    const auto pack = std::ranges::find(CoinBundles, product, &BundleData::ProductID);
    if (pack != CoinBundles.end()) return &*pack;
    const auto bundle = std::ranges::find(BulkBundles, product, &BundleData::ProductID);
    return bundle != BulkBundles.end() ? &*bundle : nullptr;
}

int IAPBundlesData::GetCoinsNumber(std::string_view product) const {
    const auto pack = std::ranges::find(CoinBundles, product, &BundleData::ProductID);
    return pack != CoinBundles.end() && !pack->Items.empty() ? pack->Items[0].count : 0;
}

std::string_view IAPBundlesData::GetUndiscountedItem(std::string_view product) {
    // "coins_4_discount20" is cut at its last underscore, which leaves "coins_4". The result is a
    // view into the argument and lives no longer than that text.
    return product.find("discount") == product.npos ? product : product.substr(0, product.rfind('_'));
}
