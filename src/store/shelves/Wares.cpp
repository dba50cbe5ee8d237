/*
 * Counts an item in an offer and finds the pack that gives the most coins for its price.
 */
#include <algorithm>

#include "store/catalogue/IAPProduct.h"
#include "store/shelves/Ware.h"

int Ware::Count(VorlandexInventoryItem item) const {
    const auto found = std::ranges::find(offer.contents, item, &ChestPrizeData::item);
    return found == offer.contents.end() ? 0 : found->count;
}

// The result points into `packs`, so it lasts only as long as that vector stays unchanged.
const Ware* Wares::BestValue(const std::vector<Ware>& packs) {
    constexpr double standsOut = 1.01;
    const Ware* best = nullptr;
    double most = 0;
    double least = 0;
    for (const Ware& pack : packs) {
        const IAPProduct* product = FindProduct(pack.offer.product);
        if (!product || product->priceDecimal <= 0) continue;
        const double coins = pack.Count(VorlandexInventoryItem::coins) / product->priceDecimal;
        if (least == 0 || coins < least) least = coins;
        if (coins <= most) continue;
        most = coins;
        best = &pack;
    }
    // Rates of 100 and 110 pass, since 110 > 101; equal rates or a single priced pack give null.
    return most > least * standsOut ? best : nullptr;
}
