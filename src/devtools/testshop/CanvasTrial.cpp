/*
 * Tries out the canvas shop by hand and says in the log what comes of it. OnCreate hooks up the
 * shop's callbacks before any request can be made; the other methods send requests, and the
 * answers come back through those callbacks. Requests that need the game server ask
 * MayAskGameServer first and are dropped without it.
 */
#include "devtools/testshop/CanvasTrial.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "devtools/CheatsManager.h"

REGISTER(CanvasTrial);

void CanvasTrial::OnCreate() {
    NotificationCenter::AddListener({this, &CanvasTrial::OnBegunPayment}, NotificationType::FacebookPaymentInitiated);
    NotificationCenter::AddListener({this, &CanvasTrial::OnRestored}, NotificationType::FacebookPaymentsRestored);
    shop.onOpened = [this](std::vector<Quorvane::ShopProduct> all) {
        products = std::move(all);
        CheatsManager::Instance()->Say("Canvas sells ", products.size(), " products");
    };
    shop.onClosed = [](const std::string& reason) { CheatsManager::Instance()->Say("Canvas is closed: ", reason); };
    shop.onPaid = [this](const Quorvane::ShopPurchase& purchase) {
        CheatsManager::Instance()->Say("Canvas: paid for ", purchase.quantity, " ", purchase.product);
        // Finished straight after it is told, as a trial has nothing to hand over.
        shop.Finish(purchase.transaction);
    };
    shop.onRefused = [](const std::string& product, const std::string& reason) {
        CheatsManager::Instance()->Say("Canvas: no ", product, ", ", reason);
    };
}

void CanvasTrial::OnBegunPayment() { CheatsManager::Instance()->Say("Canvas: the payment has begun"); }
void CanvasTrial::OnRestored() { CheatsManager::Instance()->Say("Canvas: payments restored"); }

void CanvasTrial::Purchase(const std::string& product) {
    if (CheatsManager::Instance()->MayAskGameServer()) shop.Buy(product, "");
}

void CanvasTrial::PurchaseCoins(const Quorvane::ShopProduct& pricePoint) {
    if (!CheatsManager::Instance()->MayAskGameServer()) return;
    // Coins are one product bought in varying amounts: the price point decides how many, and its
    // id goes along.
    shop.Purchase(FacebookStoreManager::coins, shop.CoinsFor(pricePoint), pricePoint.id);
}

void CanvasTrial::ChooseNextCountry() {
    const std::vector<std::string> countries = shop.possibleMobileCountries();
    if (countries.empty()) return CheatsManager::Instance()->Say("Canvas: no phone pays here");
    const auto chosen = std::ranges::find(countries, shop.mobileCountry());
    // The end is tested first, so nothing is read beyond it. Of A, B and C, B leads to C, while C
    // or a country not in the list leads to A.
    const bool isLast = chosen == countries.end() || chosen + 1 == countries.end();
    shop.ChooseCountry(isLast ? countries.front() : *(chosen + 1));
}

void CanvasTrial::RestorePayments() {
    if (CheatsManager::Instance()->MayAskGameServer()) shop.RestorePayments();
}

void CanvasTrial::ProcessPendingPayments() {
    if (CheatsManager::Instance()->MayAskGameServer()) shop.ProcessPendingPayments();
}

void CanvasTrial::QueryForProducts() {
    if (!CheatsManager::Instance()->MayAskGameServer()) return;
    std::vector<Quorvane::CrossPlatformProduct> wanted;
    for (const char* id : {"coins_1", "coins_2", "coins_3", "coins_4", FacebookStoreManager::coins})
        wanted.push_back({.ReferenceName = id});
    // Returns nothing itself: the products arrive in onOpened, which replaces the earlier list.
    shop.Open(wanted);
}
