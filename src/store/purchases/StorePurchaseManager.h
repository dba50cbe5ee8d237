// Gives the player what was paid for: once for each transaction, whoever asked for it and whenever the shop says so.
// Contents, the mark of the transaction, and what the seller remembers are stored as one; only then the shop is told
// that it is done. Until then it repeats itself.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/SingleInstance.h"
#include "publisher_sdk/vendors/ShopService.h"
#include "store/purchases/Wishes.h"

class StorePurchaseManager : public SingleInstance<StorePurchaseManager> {
  public:
    void StartPurchase(Component& asks, Wish wish, std::function<void(bool hasPaid)> then);

    void OnBegin() override;

  private:
    using ShopPurchase = Quorvane::ShopPurchase;
    struct Running {
        std::string product;
        std::optional<bool> hasPaid = {};
        std::vector<ChestPrizeData> delivered = {};  // without what the seller hands over
    };

    Routine Buy(Handle<Component> asks, Wish wish, std::function<void(bool)> then);
    void AskShop(const Offer& offer) const;
    bool Answer(const std::string& product, bool hasPaid);

    void OnPaid(const ShopPurchase& purchase);
    void OnRefused(const std::string& product);
    std::optional<Offer> Deliver(const std::string& id, const ShopPurchase& purchase);
    Routine Confirm(ShopPurchase purchase, std::optional<Offer> delivered);
    void ThankOutsideOfLevels(const std::vector<ChestPrizeData>& contents);
    Routine OutsideOfLevels(std::function<void()> say);

    void RemindShop();
    Routine AskForLostAnswers();

    void OnGameInitialised();
    void DeliverHeldPurchases();

    std::optional<Running> running;
    RoutineId reminder;
    bool isGameInitialised = false;
    std::vector<ShopPurchase> early;  // before those who sell and count were there
};
