// The way to the phone's shop. A purchase is finished only when the game says that the goods are safe: until then the
// shop repeats it, with each start.
//
//     Purchasing& shop = QuorvaneSDK::Shop();
//     shop.OnProductPurchaseSuccess.Add([&](const ShopPurchase& purchase) {
//         Deliver(purchase.product, purchase.transaction);
//         shop.CompletePurchase(purchase);
//     });
//     shop.InitPurchasing({{.ReferenceName = "coins_1", .AndroidId = "coins_1"}});
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/ClassInfo.h"
#include "publisher_sdk/base/EconomyChange.h"
#include "publisher_sdk/base/Subscribers.h"
#include "publisher_sdk/vendors/ShopService.h"

namespace Quorvane {

class Purchasing : public Component {
  public:
    // With `autoTrack` each purchase is reported, whether it fails or not.
    void InitPurchasing(std::vector<CrossPlatformProduct> products, bool autoTrack = true);
    bool PuchasingAvailable() const { return purchasingAvailable; }
    const std::vector<ShopProduct>& ListAvailableProducts() const;  // none until it is available

    // `economyChange`, `offerId` and `isFeatured` are for the report.
    void PurchaseProduct(const std::string& productId, EconomyChange economyChange = {}, std::string offerId = {},
                         bool isFeatured = false);
    bool IsAskingPlayer() const { return service->IsAskingPlayer(); }
    // A repeated one is reported no more. One that an earlier run began is described by those who wrote it down.
    void CompletePurchase(const ShopPurchase& purchase, bool isNew = true, EconomyChange economyChange = {},
                          std::string offerId = {});
    void RepeatPurchases() {
        if (purchasingAvailable) service->Repeat();
    }
    void RestorePurchases(std::function<void(bool hasAny)> callback) { service->Restore(std::move(callback)); }
    bool IsSubscribed(const std::string& productId) const { return service->IsSubscribed(productId); }
    void ManageSubscription(const std::string& productId) { service->ManageSubscription(productId); }

    Subscribers<> OnPurchasingInitialized;
    Subscribers<std::string> OnPurchasingInitializeFailure;  // the reason
    Subscribers<ShopPurchase> OnProductPurchaseSuccess;
    Subscribers<std::string, std::string> OnProductPurchaseFailed;  // product, reason in lower case

    // Whoever checks receipts says when one is good; the purchase waits meanwhile, and comes again with the next start.
    std::function<void(const ShopPurchase&, std::function<void()> isGood)> checkReceipt;

    void OnCreate() override;

  private:
    void ProcessPurchase(const ShopPurchase& purchase);
    void OnPurchaseFailed(const std::string& product, const std::string& reason);
    const ShopProduct* Find(const std::string& product) const;
    void ForgetPending();

    std::unique_ptr<ShopService> service;
    std::vector<ShopProduct> products;
    bool purchasingAvailable = false;
    bool autoTrack = true;
    EconomyChange pendingEconomyChange;
    std::string pendingOfferId;
    bool pendingFeatureStatus = false;
};

}  // namespace Quorvane
