/*
 * Checks and carries out offers, and lists them for reports. One with a product id depends on the
 * connection and the store; one without goes through InventoryManager. There WhyNot and Buy build
 * their changes with the same function, so the check judges the very exchange that follows.
 */
#include "player/inventory/Offer.h"

#include "core/net/ConnectivityPollManager.h"
#include "player/inventory/InventoryManager.h"
#include "ports/Port.h"
#include "ports/StorePort.h"

namespace {

// A price below zero pays nothing out.
std::vector<InventoryManager::Change> Changes(const Offer& offer) {
    std::vector<InventoryManager::Change> changes;
    // The price goes in as a negative change: 3 jokers for 50 coins become coins -50 and joker +3.
    if (offer.coins > 0) changes.push_back({VorlandexInventoryItem::coins, -offer.coins});
    for (const ChestPrizeData& prize : offer.contents) changes.push_back({prize.item, prize.count});
    return changes;
}

}  // namespace

std::string_view WhyNot(const Offer& offer) {
    if (offer.product.empty()) return InventoryManager::Instance()->CheckExchange(Changes(offer)).refusal;
    if (!ConnectivityPollManager::HasInternet()) return "coinShop.offline";
    return Port<StorePort>::Get().IsOpen() ? "" : "coinShop.closed";
}

bool Buy(const Offer& offer, const std::function<void()>& alsoStore) {
    // An offer with a product id ends here with false, before the inventory is asked.
    return offer.product.empty() && InventoryManager::Instance()->Exchange(offer.reason, Changes(offer), alsoStore);
}

EconomyChange ToEconomyChange(const Offer& offer) {
    EconomyChange change = ToEconomyChange(offer.contents);
    if (offer.coins > 0) change.push_back({"hard", "coins", -offer.coins});
    return change;
}

EconomyChange ToEconomyChange(const std::vector<ChestPrizeData>& prizes) {
    EconomyChange change;
    for (const ChestPrizeData& prize : prizes) {
        const bool isCoins = prize.item == VorlandexInventoryItem::coins;
        change.push_back({isCoins ? "hard" : "item", std::string(NameOf(prize.item)), prize.count});
    }
    return change;
}
