// The shop of the social network's own pages, as a game on the web has it, beside that of the phone.
#pragma once

#include "store/purchases/FacebookStoreManager.h"

class CanvasTrial : public Component {
  public:
    void QueryForProducts();
    const std::vector<Quorvane::ShopProduct>& Products() const { return products; }  // none until they have come
    void Purchase(const std::string& product);
    void PurchaseCoins(const Quorvane::ShopProduct& pricePoint);
    void ChooseNextCountry();
    void ProcessPendingPayments();
    void RestorePayments();
    const FacebookStoreManager& Shop() const { return shop; }

    void OnCreate() override;

  private:
    void OnBegunPayment();
    void OnRestored();

    FacebookStoreManager shop{*this};
    std::vector<Quorvane::ShopProduct> products;
};
