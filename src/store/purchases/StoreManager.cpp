/*
 * Registers the sellers, opens the shop with their products and turns the shop's answer into the
 * game's product list. Opening waits for the remote settings and one more frame; after that a new
 * language, a login or a returning connection can open it again. When the shop reports that it is
 * initialized, TakeProducts replaces the list and tells the rest of the game. Meanwhile a routine
 * keeps the stored subscription state fresh. Buying itself is passed on to Purchase.
 */
#include "store/purchases/StoreManager.h"

#include "core/messages/NotificationCenter.h"
#include "core/net/Servers.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"
#include "ports/Port.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/fronts/Purchasing.h"
#include "store/catalogue/IAPBundlesData.h"
#include "store/catalogue/IAPOffersData.h"
#include "store/purchases/FacebookStoreManager.h"
#include "store/purchases/Purchase.h"
#include "store/purchases/Sellers.h"
#include "store/purchases/Subscription.h"
#include "store/purchases/Wishes.h"

using Quorvane::QuorvaneSDK;

REGISTER(StoreManager);

namespace {

// Coin packs and bundles of the shelves.
Seller Shelves() {
    // Both lookups use the result without a check. They rely on Sells having found the product in
    // `products` first, which holds for `alsoStore` as long as this seller names no `reason`.
    return {
        .products = [] { return IAPBundlesData::Get().Products(); },
        .contents = [](std::string_view product) { return IAPBundlesData::Get().GetProductByID(product)->Items; },
        .alsoStore = [](const Offer& bought) { IAPBundlesData::Get().GetProductByID(bought.product)->AddPurchase(); }};
}

// The same packs under the names that they have in a sale.
Seller Sale() {
    return {.products =
                [] {
                    const IAPOffersData* offers = IAPOffersData::Find();
                    return offers ? offers->Products() : std::vector<std::string>();
                },
            .contents = [](std::string_view product) -> std::vector<ChestPrizeData> {
                // A sale name is traced back to its pack, and the pack gives the number of coins.
                // Zero coins become empty contents, so FindOffer goes on to the next seller.
                const int coins = IAPBundlesData::Get().GetCoinsNumber(IAPOffersData::Instance()->PackOf(product));
                if (coins == 0) return {};
                return {{VorlandexInventoryItem::coins, coins}};
            }};
}

// On the web also in any number, for the phone's bill.
Seller SingleCoins() {
    // One coin is the unit, and the quantity of the purchase does the rest: for a quantity of 50,
    // Deliver turns the count of 1 into 50.
    return {.products = [] { return std::vector<std::string>{FacebookStoreManager::coins}; },
            .contents = [](std::string_view) -> std::vector<ChestPrizeData> {
                return {{VorlandexInventoryItem::coins, 1}};
            }};
}

constexpr double betweenLooks = 2;  // whether a subscription has run out

}  // namespace

void StoreManager::OnBegin() {
    Port<StorePort>::Register(this);
    // Starts with an empty list; TakeProducts fills it when the shop has answered.
    SetProducts({});
    // The list of sellers is static and outlives this object. Without clearing it, a second start
    // would add everyone twice, and StoreWithPurchase would then store things twice.
    ForgetSellers();
    AddSeller(Shelves());
    AddSeller(Sale());
    AddSeller(Subscription::AsSeller());
    if (!Servers::Url(Servers::canvas, "").empty()) AddSeller(SingleCoins());
    Start(WatchSubscription());
    // The bundles must be rebuilt from the new settings before OpenSoon runs, because Open
    // collects their product names.
    RemoteValues::AddReader(SettingsTurn::StoreBundles, *this, [this] {
        IAPBundlesData::InitDynamicData();
        Start(OpenSoon());
    });
    NotificationCenter::AddListener({this, &StoreManager::OnConnectivityChange}, NotificationType::ConnectivityChange);
    NotificationCenter::AddListener({this, &StoreManager::OpenAgain}, NotificationType::ChangedLanguage);
    NotificationCenter::AddListener({this, &StoreManager::OpenAgain}, NotificationType::FB_LoggedIn);
    // The callback is tied to the life of this object, since the shop can report after it has
    // gone.
    QuorvaneSDK::Shop().OnPurchasingInitialized.Add(Quorvane::WhileAlive(*this, [this] { TakeProducts(); }));
}

void StoreManager::OnDestroy() {
    // Only the instance in use clears the port; another copy being destroyed leaves it alone.
    if (IsTheInstance()) Port<StorePort>::Register(nullptr);
}

bool StoreManager::IsOpen() const { return HasProducts(); }

bool StoreManager::OffersSubscription() const { return Subscription::IsOffered(); }
bool StoreManager::HasActiveSubscription() const { return Subscription::IsActive(); }

Routine StoreManager::WatchSubscription() {
    while (true) {
        co_await RealSeconds(betweenLooks);
        Subscription::Refresh();
    }
}

bool StoreManager::IsOnItsWay(std::string_view product) const { return Wishes::IsOnItsWay(std::string(product)); }

bool StoreManager::IsSaleOn() const {
    const IAPOffersData* offers = IAPOffersData::Find();
    return offers && offers->IsAnythingCheaper();
}

void StoreManager::BuyByLink(std::string_view product, const std::vector<ChestPrizeData>& contents,
                             const std::string& campaignOffer) {
    // Contents named by the link win over what the sellers say, and let a product through that no
    // seller lists. A campaign name then replaces the reason, after which StoreWithPurchase finds
    // the sellers by product, unless the name equals a seller's own reason.
    std::optional<Offer> offer = FindOffer(product);
    if (!contents.empty()) offer = Offer{.reason = "link", .contents = contents, .product = std::string(product)};
    if (!offer) return Log::Warning("A link asks for ", product, ", which nobody sells");
    if (!campaignOffer.empty()) offer->reason = campaignOffer;
    // While an earlier purchase of the same product is marked late, the player is told so and the
    // shop isn't asked a second time.
    if (IsOnItsWay(product)) return TellOfLatePurchase();
    Purchase(*this, *offer, PurchaseLocation::UNKNOWN);
}

// Those who sell read their settings in this frame, some of them later.
Routine StoreManager::OpenSoon() {
    // `hasOpened` is set after the wait, so that OpenAgain and OnConnectivityChange can't open the
    // shop with half of the settings read.
    co_await NextFrame();
    hasOpened = true;
    Open();
}

void StoreManager::Open() {
    std::vector<Quorvane::CrossPlatformProduct> products;
    for (const std::string& id : AllProducts()) {
        // The name decides the type: an id beginning with "Monthly" is a subscription, anything
        // else, such as "coins_3", can be bought again and again. A new subscription has to keep
        // to that prefix.
        const bool isSubscription = id.starts_with("Monthly");
        products.push_back(
            {.type = isSubscription ? Quorvane::ProductType::Subscription : Quorvane::ProductType::Consumable,
             .ReferenceName = id,
             .IosId = id,
             .AndroidId = id,
             .AmazonId = id});
    }
    QuorvaneSDK::Shop().InitPurchasing(std::move(products));
}

void StoreManager::OnConnectivityChange(const Notification& note) {
    // A returning connection opens the shop only if the first opening has been tried and
    // purchasing still isn't available.
    if (note.Get<bool>() && hasOpened && !QuorvaneSDK::Shop().PuchasingAvailable()) Open();
}

// Names and prices are the shop's own words; that of the social network opens to whoever is logged in.
void StoreManager::OpenAgain() {
    if (hasOpened) Open();
}

void StoreManager::TakeProducts() {
    std::vector<IAPProduct> products;
    for (const Quorvane::ShopProduct& product : QuorvaneSDK::Shop().ListAvailableProducts()) {
        products.push_back({.productId = product.id,
                            .title = product.title,
                            .price = product.price,
                            .priceDecimal = product.priceDecimal,
                            .description = product.description,
                            .currencyCode = product.currency});
    }
    // The new list comes first, then the subscription state, then the message, so that listeners
    // find both up to date.
    SetProducts(std::move(products));
    Subscription::Refresh();
    NotificationCenter::Post(NotificationType::ReceivedStoreProducts);
}
