/*
 * Measures an offer against the coin packs. `WorthInCoins` adds up its contents in coins,
 * `CoinsForThePriceOf` works out how many coins the offer's price buys in the shop, and both badge
 * functions compare the two. Where there is no price to compare with, they fall back to an empty
 * text or 0.
 */
#include "store/catalogue/ShopValue.h"

#include "engine/base/Text.h"
#include "player/inventory/GameplaySettings.h"
#include "store/catalogue/IAPBundlesData.h"

int WorthInCoins(const std::vector<ChestPrizeData>& contents) {
    int coins = 0;
    for (const ChestPrizeData& prize : contents) {
        const PowerUpSetting* setting = GameplaySettings::Instance()->GetPowerUpSetting(prize.item);
        // Anything without a setting counts for nothing, so an unknown item makes an offer look
        // smaller, not better.
        const int each = prize.item == VorlandexInventoryItem::coins ? 1 : setting ? setting->cost : 0;
        coins += each * prize.count;
    }
    return coins;
}

namespace {

// That the money for this product buys otherwise; 0: nobody knows.
double CoinsForThePriceOf(std::string_view id) {
    const IAPProduct* product = FindProduct(id);
    double coinsForPrice = 0;  // in the best pack that costs no more; small prices count by the smallest pack
    double cheapest = 0;
    if (!product || product->priceDecimal <= 0) return 0;
    for (const CoinBundleData& pack : IAPBundlesData::Get().CoinBundles) {
        // Packs count at their undiscounted price, that of "coins_4" for "coins_4_discount20", so
        // a sale of coins doesn't shift the comparison.
        const IAPProduct* sold = FindProduct(IAPBundlesData::GetUndiscountedItem(pack.ProductID));
        if (!pack.Enabled || !sold || sold->priceDecimal <= 0 || sold->currencyCode != product->currencyCode) continue;
        const double forThePrice = pack.Items[0].count / sold->priceDecimal * product->priceDecimal;
        const bool isAffordable = sold->priceDecimal <= product->priceDecimal;
        if (isAffordable) coinsForPrice = std::max(coinsForPrice, forThePrice);
        if (cheapest == 0 || sold->priceDecimal < cheapest) {
            cheapest = sold->priceDecimal;
            if (!isAffordable) coinsForPrice = forThePrice;
        }
    }
    return coinsForPrice;
}

}  // namespace

std::string MoreThanInShop(const Offer& offer) {
    const double coinsForPrice = CoinsForThePriceOf(offer.product);
    if (coinsForPrice <= 0) return {};
    // With contents worth 800 and a price that buys 500, 0.6 * 10 + 0.05 is cut to 6 and gives
    // "+60%". The 0.05 lifts a quotient just short of a ten, so 99.6% shows as 100.
    const int more = static_cast<int>((WorthInCoins(offer.contents) / coinsForPrice - 1) * 10 + 0.05) * 10;
    return more >= 10 ? Text("+", more, "%") : "";
}

int SavingPercent(const Offer& offer) {
    const double coinsForPrice = CoinsForThePriceOf(offer.product);
    const int worth = WorthInCoins(offer.contents);
    // The same 800 against 500 save 37.5%, cut to 37.
    return coinsForPrice > 0 && worth > coinsForPrice ? static_cast<int>((1 - coinsForPrice / worth) * 100) : 0;
}
