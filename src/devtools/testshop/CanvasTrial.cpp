#include "devtools/testshop/CanvasTrial.h"

#include "devtools/CheatsManager.h"

static const Registered<CanvasTrial> registered("CanvasTrial");

void CanvasTrial::OnCreate() {
    shop.onOpened = [this](std::vector<Quorvane::ShopProduct> all) {
        products = std::move(all);
        CheatsManager::Instance()->Say("Canvas sells ", products.size(), " products");
    };
    shop.onClosed = [](const std::string& reason) { CheatsManager::Instance()->Say("Canvas is closed: ", reason); };
    shop.onPaid = [this](const Quorvane::ShopPurchase& purchase) {
        CheatsManager::Instance()->Say("Canvas: paid for ", purchase.product);
        shop.Finish(purchase.transaction);
    };
    shop.onRefused = [](const std::string& product, const std::string& reason) {
        CheatsManager::Instance()->Say("Canvas: no ", product, ", ", reason);
    };
}

void CanvasTrial::Purchase(const std::string& product) {
    if (CheatsManager::Instance()->MayAskGameServer()) shop.Buy(product, "");
}

void CanvasTrial::ProcessPendingPayments() {
    if (CheatsManager::Instance()->MayAskGameServer()) shop.ProcessPendingPayments();
}

void CanvasTrial::QueryForProducts() {
    if (!CheatsManager::Instance()->MayAskGameServer()) return;
    std::vector<Quorvane::CrossPlatformProduct> wanted;
    for (const char* id : {"coins_1", "coins_2", "coins_3", "coins_4"}) wanted.push_back({.ReferenceName = id});
    shop.Open(wanted);
}
