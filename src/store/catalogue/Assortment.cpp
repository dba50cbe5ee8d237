/*
 * Picks what the shop shows now, from the catalogue, today's offers and the products that the
 * phone's shop knows. CoinPacks and Bundles adjust copies of the catalogue's entries and share
 * OnSale, which filters, sorts and cuts the list. The other functions read coins, titles and
 * prices for the cards.
 */
#include "store/catalogue/Assortment.h"

#include <algorithm>

#include "store/catalogue/IAPBundlesData.h"
#include "store/catalogue/IAPOffersData.h"
#include "store/catalogue/ShopValue.h"
#include "ui/text/StringExtension.h"

namespace {

bool IsOnSale(const BundleData& bundle) {
    // This has to come before AvailableTime, which starts the clock of a milestone bundle: one
    // that the player can't see yet must not use up its time.
    if (!bundle.ShouldBeActive()) return false;
    const std::optional<TimeWindow> time = bundle.AvailableTime();
    return !time || time->isOn;
}

// The first of two offers for one product counts.
template <class Bundle>
std::vector<BundleData> OnSale(const std::vector<Bundle>& all, int limit) {
    std::vector<BundleData> found;
    for (const Bundle& bundle : all) {
        // Only offers already taken count as known, so one that isn't on sale leaves room for a
        // later one with the same product.
        const bool isKnown = std::ranges::find(found, bundle.ProductID, &BundleData::ProductID) != found.end();
        if (!isKnown && IsOnSale(bundle)) found.push_back(bundle);
    }
    // Sorting comes before the cut, so the lowest priority numbers stay. Equal ones keep the order
    // of the settings.
    std::ranges::stable_sort(found, {}, &BundleData::Priority);
    if (found.size() > static_cast<std::size_t>(std::max(0, limit))) found.resize(static_cast<std::size_t>(limit));
    return found;
}

}  // namespace

bool Assortment::IsKnown() { return IAPBundlesData::Get().isInitialized && HasProducts(); }

// Under the product, and with the seal, that they have today.
std::vector<BundleData> Assortment::CoinPacks() {
    const IAPBundlesData& catalogue = IAPBundlesData::Get();
    const IAPOffersData* offers = IAPOffersData::Find();
    std::vector<CoinBundleData> packs = catalogue.CoinBundles;
    for (CoinBundleData& pack : packs) {
        // Discount and replacement are both looked up under the undiscounted product. If the shop
        // doesn't know that one, the pack keeps the product it came with.
        const std::string usual(IAPBundlesData::GetUndiscountedItem(pack.ProductID));
        pack.Discount = offers ? offers->GetDiscount(usual) : 0;
        if (FindProduct(usual)) pack.ProductID = offers ? offers->GetMappedItem(usual) : usual;
    }
    return OnSale(packs, catalogue.ExpandedCoinBundlesScreenLimit);
}

std::vector<BundleData> Assortment::Bundles() {
    const IAPBundlesData& catalogue = IAPBundlesData::Get();
    std::vector<BundleData> bundles = OnSale(catalogue.BulkBundles, catalogue.ExpandedBulkBundlesScreenLimit);
    for (BundleData& bundle : bundles) bundle.Discount = SavingPercent(bundle.ToOffer());
    return bundles;
}

std::string_view Assortment::BestValue(const std::vector<BundleData>& packs) {
    constexpr double standsOut = 1.01;
    std::string_view best;
    double most = 0;
    double least = 0;
    for (const BundleData& pack : packs) {
        const IAPProduct* product = FindProduct(pack.ProductID);
        // Without a known price above zero there is nothing to divide by, so the pack stays out of
        // the comparison.
        if (!product || product->priceDecimal <= 0) continue;
        const double coins = Coins(pack) / product->priceDecimal;
        if (least == 0 || coins < least) least = coins;
        if (coins <= most) continue;
        most = coins;
        best = pack.ProductID;
    }
    return most > least * standsOut ? best : std::string_view();
}

int Assortment::Coins(const BundleData& bundle) {
    const auto found = std::ranges::find(bundle.Items, VorlandexInventoryItem::coins, &ChestPrizeData::item);
    return found == bundle.Items.end() ? 0 : found->count;
}

std::string Assortment::Title(std::string_view product) {
    const IAPProduct* known = FindProduct(product);
    std::string title = known ? known->title : "";
    // Each round cuts one pair of parentheses and searches on from the same place: "80 Coins
    // (Game)" becomes "80 Coins ". One that is never closed ends the loop and stays.
    for (std::size_t open = 0; (open = title.find('(', open)) != std::string::npos;) {
        const std::size_t close = title.find(')', open);
        if (close == std::string::npos) break;
        title.erase(open, close - open + 1);
    }
    // If nothing but blanks is left, the search gives npos, and npos + 1 is 0, so the whole title
    // is erased.
    title.erase(title.find_last_not_of(' ') + 1);
    return StringExtension::ArabicFix(title);
}

std::string Assortment::Price(std::string_view product) {
    const IAPProduct* known = FindProduct(product);
    return known ? StringExtension::ArabicFix(known->price) : "";
}
