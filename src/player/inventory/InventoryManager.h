// The one owner of everything countable that the player holds: coins, lives, power-ups, suns.
// Every change is one transaction, all or nothing, and is stored before `InventoryUpdated` announces it, and
// `VirtualCurrencySpend` the coins that it cost.
#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "core/SingleInstance.h"
#include "core/prefs/SecureValue.h"
#include "core/time/PlayerClock.h"
#include "player/inventory/Refill.h"
#include "ports/VorlandexInventoryItem.h"

class Notification;

// Whether an exchange took place.
struct ExchangeResult {
    std::string_view refusal = {};  // the key of a text that tells the player why not; empty: done
    operator bool() const { return refusal.empty(); }
};

class InventoryManager : public SingleInstance<InventoryManager> {
  public:
    using Item = VorlandexInventoryItem;
    struct Change {
        Item item;
        int amount;
    };

    int GetItemCount(Item item) const;

    // Refused, with nothing changed, where a count would fall below 0. Unlimited lives are given in hours and can't
    // be taken. What `alsoStore` writes to the preferences is stored in the same moment, such as the mark of a
    // reward that must not be paid twice. The log tells the reason: "extra moves", "chest of day 3".
    ExchangeResult Exchange(std::string_view reason, std::span<const Change> changes,
                            const std::function<void()>& alsoStore = {});
    ExchangeResult Exchange(std::string_view reason, std::initializer_list<Change> changes,
                            const std::function<void()>& alsoStore = {}) {
        return Exchange(reason, std::span(changes.begin(), changes.size()), alsoStore);
    }
    ExchangeResult AddToItem(std::string_view reason, Item item, int amount) {
        return Exchange(reason, {{item, amount}});
    }
    ExchangeResult SubToItem(std::string_view reason, Item item, int amount) {
        return Exchange(reason, {{item, -amount}});
    }

    ExchangeResult CheckExchange(std::span<const Change> changes) const;  // how it would end now

    // Uses one; the refill begins if the item was full. Reported to analytics, except for lives.
    bool Consume(Item item, bool removeFromEquipped);

    // Items chosen for the next level, in the order chosen.
    void ToggleEquip(Item item);
    bool HasEquipped(Item item) const;
    const std::vector<Item>& Equipped() const { return itemsToEquip; }
    void ResetEquipped() { itemsToEquip.clear(); }
    void ConsumeEquipItems(bool removeFromEquipped);
    void ReturnEquipItems();                          // consumed for a level that didn't start
    void ReturnBoosts(std::span<const Item> boosts);  // the same, for one that ended before they came

    // Items that time refills. The rules are those of GameplaySettings at the moment of asking.
    bool IsItemRechargeable(Item item) const;
    RefillRule GetRefillRule(Item item) const;
    bool IsFullyCharged(Item item) const;
    int GetSecondsToReplenish(Item item) const;
    void RechargeItem(Item item);           // one back, unless full
    void CheckIfShouldRecharge(Item item);  // begins the refill of an item that is not full, unless it runs

    // Goes on evenly, whatever is done to the wall clock.
    UtcSeconds RefillTime() const { return refillClock->Now(); }

    // True until the coins of the first launch have been given.
    static bool IsFirstLaunchOfInventoryManager();
    static void SetFirstLaunchOfInventoryManager(bool isFirst);

    int GetTotalPowerUpsAvailable() const;
    std::string GetInventoryJSON() const;

    void OnBegin() override;
    void OnStart() override;

  private:
    Refill GetRefill(Item item) const;
    void StoreCount(Item item, long long count);
    void StoreRefillStart(Item item, std::optional<UtcSeconds> start);
    void BeginRefills();
    void CreditPassedTime();
    Routine RefillEverySecond();
    void OnFirstLaunchCoins(const Notification& note);

    std::optional<PlayerClock> refillClock;
    std::vector<SecureIntValue> counts;         // by item
    std::vector<SecureLongValue> refillStarts;  // by item, in ticks; 0: never used
    std::vector<Item> itemsToEquip;
};
