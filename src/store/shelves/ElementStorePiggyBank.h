// What the player has saved up stands among the packs of coins, once it can be broken. The shop always asks its regular
// price.
#pragma once

#include <vector>

#include "store/shelves/StoreOfferCard.h"

class ElementStorePiggyBank : public ElementStoreCoinPack {
  public:
    // Before the first pack that costs more.
    static void JoinPacks(std::vector<BundleData>& packs);
    static bool IsBank(const BundleData& pack);

    void Init(const BundleData& shown) override;
    bool IsOnItsWay() const override;
    void Buy(Component& asks, std::function<void(bool isToThank)> then) const override;
    static void Describe(Class<ElementStorePiggyBank>& c);
};
