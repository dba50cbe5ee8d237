// A sale of coin packs: for some days packs have a second product at a lower price. Each player has the whole time from
// the first start within the sale.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/SingleInstance.h"
#include "core/time/Windows.h"
#include "store/catalogue/IAPProduct.h"

class IAPOffersData : public SingleInstance<IAPOffersData> {
  public:
    bool IsRunning() const;
    long long SecondsLeft() const;  // -1 while there are no sales at all
    int NumPurchases() const;
    const std::string& Id() const { return id; }

    bool IsAnythingCheaper() const;  // and not only called a sale

    // For "coins_1" and the like: what to buy now, and by how much percent it is cheaper. Subscribers have one of them
    // for less at any time.
    std::string GetMappedItem(const std::string& packId) const;
    const IAPProduct* GetMappedIAPProduct(const std::string& packId) const {
        return FindProduct(GetMappedItem(packId));
    }
    int GetDiscount(const std::string& packId) const;

    std::vector<std::string> Products() const;  // that only a sale knows
    std::string_view PackOf(std::string_view product) const;

    void OnBegin() override;

  private:
    std::string InSale(const std::string& packId) const;
    void ParseFromDynamicData();
    void OnPurchaseSuccessful();

    const Moment start = NowUtc();
    bool isEnabled = false;
    int maxPurchases = 0;  // 0: as many as they like
    std::string id;        // the sale's end, as the settings write it
    std::map<std::string, std::string> iapMappings;
};
