#include "player/inventory/Offer.h"

#include "core/net/ConnectivityPollManager.h"
#include "player/inventory/InventoryManager.h"
#include "ports/Port.h"
#include "ports/StorePort.h"

std::string_view WhyNot(const Offer& offer) {
    if (!offer.product.empty()) {
        if (!ConnectivityPollManager::HasInternet()) return "coinShop.offline";
        return Port<StorePort>::Get().SellsCoins() ? "" : "coinShop.closed";
    }
    const InventoryManager* inventory = InventoryManager::Instance();
    const int coins = inventory ? inventory->GetItemCount(VorlandexInventoryItem::coins) : 0;
    return coins < offer.coins ? "coinShop.title" : "";
}

bool Buy(const Offer& offer, const std::function<void()>& alsoStore) {
    InventoryManager* inventory = InventoryManager::Instance();
    if (!inventory || !offer.product.empty()) return false;
    std::vector<InventoryManager::Change> changes;
    if (offer.coins > 0) changes.push_back({VorlandexInventoryItem::coins, -offer.coins});
    for (const ChestPrizeData& prize : offer.contents) changes.push_back({prize.item, prize.count});
    return inventory->Exchange(changes, alsoStore);
}
