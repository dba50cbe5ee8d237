/*
 * Runs a timed sale in which a coin pack such as "coins_1" is bought as another product. Each
 * reading of the settings fills `iapMappings` and picks the sale's `id`, under which the player's
 * own end and the number of purchases are stored. `IsRunning` draws on both, and `InSale` follows
 * the mapping only while it holds; `GetMappedItem` puts the subscriber's product before that.
 * `InSale` also searches the coin shelves of `IAPBundlesData`, so its answer depends on those
 * being filled.
 */
#include "store/catalogue/IAPOffersData.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/net/ServerTime.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/PersonalEnd.h"
#include "engine/base/Text.h"
#include "ports/Port.h"
#include "ports/StorePort.h"
#include "store/catalogue/IAPBundlesData.h"

REGISTER(IAPOffersData);

namespace {

constexpr const char* offersGroup = "IAP Offers";
constexpr std::size_t packsAtLeast = 6;
constexpr const char* subscribersPack = "coins_4";
constexpr const char* subscribersProduct = "coins_4_discount20";

PersonalEnd End(const std::string& id) { return {id + "LocalEndDateIAPOffer"}; }
std::string SaleCountKey(const std::string& id) { return "PurchasesDuringSaleOffer" + id; }

}  // namespace

void IAPOffersData::OnBegin() {
    RemoteValues::AddReader(SettingsTurn::CoinPackOffers, *this, [this] { ParseFromDynamicData(); });
    NotificationCenter::AddListener({this, &IAPOffersData::OnPurchaseSuccessful}, NotificationType::PurchaseSuccessful);
}

void IAPOffersData::ParseFromDynamicData() {
    const std::vector<std::string> products =
        RemoteValues::Split(RemoteValues::Get<std::string>(offersGroup, "iapsMappings"));
    iapMappings.clear();
    // The place in the list decides the pack: the first product belongs to "coins_1", the second
    // to "coins_2".
    for (std::size_t i = 0; i < products.size(); ++i) iapMappings[Text("coins_", i + 1)] = products[i];
    isEnabled = RemoteValues::Get<bool>(offersGroup, "isEnabled") && products.size() >= packsAtLeast;
    maxPurchases = RemoteValues::Get<int>(offersGroup, "maxPurchases");

    const std::chrono::hours duration(RemoteValues::Get<int>(offersGroup, "durationHours"));
    id = RemoteValues::Get<std::string>(offersGroup, "ends");
    if (id == "0") id = ServerTime::DateToString(start + duration);  // a sale of its own for each start
    if (!isEnabled) return;
    const auto endDate = RemoteValues::ParseDate(offersGroup, id);
    // No time is handed out for a sale whose end is unreadable or already past, but an end that
    // was set earlier for this `id` still runs.
    if (!endDate || *endDate <= NowUtc()) return;
    End(id).SetOnce(id + "HasAlreadySeenIAPOffer", NowUtc() + duration);
}

long long IAPOffersData::SecondsLeft() const { return isEnabled ? End(id).SecondsLeft(NowUtc()) : -1; }

int IAPOffersData::NumPurchases() const { return QXPrefs::GetInt(SaleCountKey(id)); }

bool IAPOffersData::IsRunning() const {
    return SecondsLeft() >= 1 && (maxPurchases == 0 || NumPurchases() < maxPurchases);
}

void IAPOffersData::OnPurchaseSuccessful() {
    // Whatever was bought counts towards `maxPurchases`, but only while the sale runs, so the
    // count stops at the limit.
    if (!IsRunning()) return;
    QXPrefs::SetInt(SaleCountKey(id), NumPurchases() + 1);
    QXPrefs::Save();
}

// Where the sale names no other product, it is the cheaper one of the shelves.
std::string IAPOffersData::InSale(const std::string& packId) const {
    const auto sold = iapMappings.find(packId);
    if (!IsRunning() || sold == iapMappings.end()) return packId;
    std::string product = sold->second;
    for (const CoinBundleData& pack : IAPBundlesData::Get().CoinBundles) {
        // The first discounted pack wins: with "coins_2" mapped to itself, "coins_2_discount20"
        // replaces it, after which `product` differs from `packId` and later packs are passed
        // over.
        if (product == packId && IAPBundlesData::GetUndiscountedItem(pack.ProductID) == packId)
            product = pack.ProductID;
    }
    // A product that the shop hasn't named has no price to show, so the pack then keeps its own.
    return FindProduct(product) ? product : packId;
}

std::string IAPOffersData::GetMappedItem(const std::string& packId) const {
    const bool isForSubscriber = packId == subscribersPack && Port<StorePort>::Get().HasActiveSubscription();
    return isForSubscriber && FindProduct(subscribersProduct) ? subscribersProduct : InSale(packId);
}

bool IAPOffersData::IsAnythingCheaper() const {
    return std::ranges::any_of(iapMappings, [this](const auto& sold) { return InSale(sold.first) != sold.first; });
}

std::vector<std::string> IAPOffersData::Products() const {
    std::vector<std::string> products;
    for (const auto& [pack, product] : iapMappings) {
        if (product != pack && !product.empty()) products.push_back(product);
    }
    return products;
}

std::string_view IAPOffersData::PackOf(std::string_view product) const {
    for (const auto& [pack, sold] : iapMappings) {
        // The view points into `iapMappings`, so it mustn't be kept across the next reading of the
        // settings.
        if (sold == product) return pack;
    }
    return {};
}

int IAPOffersData::GetDiscount(const std::string& packId) const {
    const IAPProduct* usual = FindProduct(packId);
    const IAPProduct* sale = GetMappedIAPProduct(packId);
    if (!usual || !sale || sale->priceDecimal <= 0 || sale->priceDecimal >= usual->priceDecimal) return 0;
    // From 4.99 down to 3.99 is 1.00 / 4.99 * 100 = 20.04, cut to 20.
    return static_cast<int>((usual->priceDecimal - sale->priceDecimal) / usual->priceDecimal * 100);
}
