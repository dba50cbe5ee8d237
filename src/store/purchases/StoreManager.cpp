#include "store/purchases/StoreManager.h"

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Log.h"
#include "player/stats/PlaySessions.h"
#include "ports/Port.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/fronts/Purchasing.h"
#include "store/catalogue/IAPBundlesData.h"
#include "store/catalogue/IAPOffersData.h"
#include "store/purchases/Purchase.h"
#include "store/purchases/Sellers.h"

using Quorvane::QuorvaneSDK;

static const Registered<StoreManager> registered("StoreManager");

namespace {

// Coin packs and bundles of the shelves.
Seller Shelves() {
    return {
        .products = [] { return IAPBundlesData::Get().Products(); },
        .contents = [](std::string_view product) { return IAPBundlesData::Get().GetProductByID(product)->Items; },
        .alsoStore = [](std::string_view product) { IAPBundlesData::Get().GetProductByID(product)->AddPurchase(); }};
}

}  // namespace

void StoreManager::OnBegin() {
    Port<StorePort>::Register(this);
    SetProducts({});
    ForgetSellers();
    AddSeller(Shelves());
    RemoteValues::AddReader(SettingsTurn::StoreBundles, *this, [this] {
        IAPBundlesData::InitDynamicData();
        Start(OpenSoon());
    });
    NotificationCenter::AddListener({this, &StoreManager::OnConnectivityChange}, NotificationType::ConnectivityChange);
    NotificationCenter::AddListener({this, &StoreManager::OnChangedLanguage}, NotificationType::ChangedLanguage);
    QuorvaneSDK::Shop().OnPurchasingInitialized.Add(Quorvane::WhileAlive(*this, [this] { TakeProducts(); }));
}

void StoreManager::OnDestroy() {
    if (IsTheInstance()) Port<StorePort>::Register(nullptr);
}

bool StoreManager::IsOpen() const { return HasProducts(); }

// To players who have known the game for some days; and only where the shop has a price for it.
bool StoreManager::OffersSubscription() const {
    if (!RemoteValues::Get<bool>("VIP", "isEnabled")) return false;
    return PlaySessions::Read().installDays.value_or(0) >=
               RemoteValues::Get<int>("VIP", "offerToUsersWithDaysSinceInstalled") &&
           FindProduct(RemoteValues::Get<std::string>("VIP", "sku"));
}

bool StoreManager::IsSaleOn() const {
    const IAPOffersData* offers = IAPOffersData::Find();
    return offers && offers->IsRunning();
}

void StoreManager::BuyByLink(std::string_view product, const std::vector<ChestPrizeData>& contents) {
    std::optional<Offer> offer = FindOffer(product);
    if (!contents.empty()) offer = Offer{.reason = "link", .contents = contents, .product = std::string(product)};
    if (!offer) return Log::Warning("A link asks for ", product, ", which nobody sells");
    Purchase(*this, *offer, PurchaseLocation::UNKNOWN);
}

// Those who sell read their settings in this frame, some of them later.
Routine StoreManager::OpenSoon() {
    co_await NextFrame();
    hasOpened = true;
    Open();
}

void StoreManager::Open() {
    std::vector<Quorvane::CrossPlatformProduct> products;
    for (const std::string& id : AllProducts()) {
        products.push_back({.ReferenceName = id, .IosId = id, .AndroidId = id, .AmazonId = id});
    }
    QuorvaneSDK::Shop().InitPurchasing(std::move(products));
}

void StoreManager::OnConnectivityChange(const Notification& note) {
    if (note.Get<bool>() && hasOpened && !QuorvaneSDK::Shop().PuchasingAvailable()) Open();
}

// Names and prices are the shop's own words.
void StoreManager::OnChangedLanguage() {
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
    SetProducts(std::move(products));
    NotificationCenter::Post(NotificationType::ReceivedStoreProducts);
}
