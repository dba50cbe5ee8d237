/*
 * Leads a purchase from the game to the phone's shop and back. InitPurchasing opens the shop,
 * PurchaseProduct keeps the details for the report and asks for payment, and a paid purchase
 * passes the receipt check before subscribers hear of it; CompletePurchase then reports and
 * finishes it. OnCreate has to come first, because the other steps use the service it makes. The
 * pending fields describe one purchase at a time.
 */
#include "publisher_sdk/fronts/Purchasing.h"

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/object/Object.h"
#include "publisher_sdk/base/QVLogger.h"
#include "publisher_sdk/device/QVDeviceInfo.h"
#include "publisher_sdk/events/QVEventService.h"

namespace Quorvane {

void Purchasing::OnCreate() {
    service = ShopService::Make(*this);
    service->onOpened = [this](std::vector<ShopProduct> all) {
        // Products and flag are set before the event, so that a subscriber can list and buy from
        // within its call.
        products = std::move(all);
        purchasingAvailable = true;
        OnPurchasingInitialized.Raise();
    };
    service->onClosed = [this](const std::string& reason) { OnPurchasingInitializeFailure.Raise(reason); };
    service->onPaid = [this](const ShopPurchase& purchase) { ProcessPurchase(purchase); };
    service->onRefused = [this](const std::string& product, const std::string& reason) {
        OnPurchaseFailed(product, reason);
    };
}

void Purchasing::InitPurchasing(std::vector<CrossPlatformProduct> all, bool isTracked) {
    autoTrack = isTracked;
    service->Open(std::move(all));
}

const std::vector<ShopProduct>& Purchasing::ListAvailableProducts() const {
    if (!purchasingAvailable) Log::Info("ListAvailableProducts - purchasing not available");
    return products;
}

void Purchasing::PurchaseProduct(const std::string& productId, EconomyChange economyChange, std::string offerId,
                                 bool isFeatured) {
    // There is one set of details: starting another purchase before the first is settled replaces
    // them.
    pendingEconomyChange = std::move(economyChange);
    pendingOfferId = std::move(offerId);
    pendingFeatureStatus = isFeatured;
    if (purchasingAvailable) return service->Buy(productId, QVDeviceInfo::InstallId());
    Log::Info("PurchaseProduct - purchasing not available");
    // Raised directly and not through OnPurchaseFailed, so an attempt that never reached the shop
    // is not tracked.
    OnProductPurchaseFailed.Raise(productId, "purchasingunavailable");
}

void Purchasing::ProcessPurchase(const ShopPurchase& purchase) {
    if (!checkReceipt) return OnProductPurchaseSuccess.Raise(purchase);
    // The check may answer much later. The handle lets the answer come to nothing if the component
    // is gone by then, and the purchase is copied because the reference may not last that long.
    // Until the answer comes, subscribers hear nothing.
    checkReceipt(purchase, [self = Handle<Purchasing>(*this), purchase] {
        if (self) self->OnProductPurchaseSuccess.Raise(purchase);
    });
}

void Purchasing::CompletePurchase(const ShopPurchase& purchase, bool isNew, EconomyChange economyChange,
                                  std::string offerId) {
    IAnalytics& events = *Host().Get<QVEventService>();
    if (isNew && autoTrack) {
        const ShopProduct* product = Find(purchase.product);
        // What the caller passes wins over what PurchaseProduct kept; the kept values only fill
        // the gaps.
        if (economyChange.IsEmpty()) economyChange = pendingEconomyChange;
        if (offerId.empty()) offerId = pendingOfferId;
        // Written after the choice above, so that the economy change and the purchase carry the
        // same offer.
        economyChange.OfferId = offerId;
        events.TrackPurchase(IAPEvent::Success,
                             {.sku = purchase.product,
                              .offerId = offerId,
                              .localRevAmount = product ? product->priceDecimal : 0,
                              .currencyIsoCode = product ? product->currency : "",
                              .receipt = purchase.receipt,
                              .transactionId = purchase.transaction,
                              .isFeatured = pendingFeatureStatus},
                             economyChange);
        ForgetPending();
    }
    // Comes last and runs for repeated or untracked purchases too, since the shop offers a
    // purchase again until it is finished.
    service->Finish(purchase.transaction);
}

void Purchasing::OnPurchaseFailed(const std::string& productId, const std::string& reason) {
    QVLogger::Log(Text("[Purchasing] Purchase failed for ", productId, " with reason: ", reason));
    const std::string error = ToLower(reason);
    OnProductPurchaseFailed.Raise(productId, error);
    if (!autoTrack) return;
    const ShopProduct* product = Find(productId);
    IAnalytics& events = *Host().Get<QVEventService>();
    // A failed subscription, or a product that isn't in the list, is not tracked, though
    // subscribers have been told and the pending details are still cleared.
    if (product && product->type != ProductType::Subscription) {
        events.TrackPurchase(IAPEvent::PurchaseFailed, {.sku = productId,
                                                        .offerId = pendingOfferId,
                                                        .localRevAmount = product->priceDecimal,
                                                        .currencyIsoCode = product->currency,
                                                        .error = error,
                                                        .isFeatured = pendingFeatureStatus});
    }
    ForgetPending();
}

const ShopProduct* Purchasing::Find(const std::string& product) const {
    // The pointer leads into `products` and holds only until onOpened replaces the list. It is
    // null for an unknown product; in CompletePurchase that means a price of 0 and no currency.
    const auto found = std::ranges::find(products, product, &ShopProduct::id);
    return found == products.end() ? nullptr : &*found;
}

void Purchasing::ForgetPending() {
    pendingEconomyChange = {};
    pendingOfferId.clear();
    pendingFeatureStatus = false;
}

}  // namespace Quorvane
