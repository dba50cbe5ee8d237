/*
 * Keeps the player's count of each item and the moment at which its current refill period began,
 * both stored in encoded preferences. Changes to counts go through Exchange, apart from the coins
 * of the first launch: it checks all of them, stores them together, and only then tells listeners.
 * OnBegin must fill the two tables before anything reads a count. From OnStart on, passed time is
 * credited once at the start and then every second. Chosen boosts wait in itemsToEquip until they
 * are consumed or returned.
 */
#include "player/inventory/InventoryManager.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "core/time/Ticks.h"
#include "engine/base/Log.h"
#include "player/inventory/FreeHeartsData.h"
#include "player/inventory/GameplaySettings.h"
#include "player/inventory/Items.h"
#include "ports/AnalyticsPort.h"
#include "ports/Port.h"

namespace {

using Item = VorlandexInventoryItem;

REGISTER(InventoryManager);

// Counts and times on players' devices are encoded with these: never change them.
constexpr int saltPerItem = 8513;
constexpr int countFactor = 7;
constexpr int timeFactor = 11;  // the largest that keeps times of this century within 64 bits is 13
constexpr long long mostOfAnItem = 100'000'000;

constexpr const char* firstLaunchKey = "IsFirstLaunchOfInventoryManager";

void ReportConsumed(Item item, bool beforeGameStart) {
    const std::string name(NameOf(item));
    const AnalyticsProperties properties = {{"item", name}, {"consumed_before_game_start", beforeGameStart}};
    Analytics::Get().SendEvent("inventory_item_consumed", properties, {{"item", name, -1}});
    Analytics::Get().SendAttributionEvent("powerUpUsed", properties);
}

// One after the other, with commas.
template <class ToText>
std::string Join(std::span<const InventoryManager::Change> changes, ToText toText) {
    // Calls toText exactly once for each change, in order. Exchange relies on this, as its toText
    // also stores the new counts.
    std::string list;
    for (const InventoryManager::Change& change : changes) list += (list.empty() ? "" : ", ") + toText(change);
    return list;
}

// The position in counts and refillStarts. It holds only while the enum's values run from 0
// without gaps in the order of enumMembers, because OnBegin appends one entry for each member.
size_t Index(Item item) { return static_cast<size_t>(item); }

}  // namespace

void InventoryManager::OnBegin() {
    // Comes first because the refill methods read the clock without checking that it exists.
    refillClock.emplace();
    Preferences::Transaction allCounts;
    for (const auto& [item, name] : enumMembers<Item>) {
        // Depends on the item's place in the enum: the one at index 3 has the salt 3 * 8513 =
        // 25539. Moving an item would change how its stored values are read.
        const int salt = static_cast<int>(Index(item)) * saltPerItem;
        // What time refills begins full. Suns are collected from none.
        const int atFirst = item == Item::Sunchest ? 0 : GetRefillRule(item).maximum;
        counts.emplace_back(Text("IAP_", name), salt, countFactor, atFirst);
        refillStarts.emplace_back(Text("TIMESTAMP_", name), salt, timeFactor);
    }
}

void InventoryManager::OnStart() {
    // Time that passed since the last run is credited first, from the stored starts. Only then do
    // items that aren't full and have no running period get a new one.
    CreditPassedTime();
    BeginRefills();
    // New prices may bring higher maximums, so periods are begun again where they are needed.
    RemoteValues::AddReader(SettingsTurn::Prices, *this, [this] { BeginRefills(); });
    Start(RefillEverySecond());
    NotificationCenter::AddListener({this, &InventoryManager::OnFirstLaunchCoins},
                                    NotificationType::FirstLaunchCoinsApplierReady);
}

int InventoryManager::GetItemCount(Item item) const { return counts[Index(item)].Value(); }

void InventoryManager::StoreCount(Item item, long long count) {
    // Takes a long long so that a sum can't overflow before it is cut to the range from 0 to 100
    // million, which fits an int.
    counts[Index(item)].SetValue(static_cast<int>(std::clamp(count, 0LL, mostOfAnItem)));
}

void InventoryManager::StoreRefillStart(Item item, std::optional<UtcSeconds> start) {
    // 0 stands for no running period, and GetRefill reads it back as none.
    refillStarts[Index(item)].SetValue(start ? Ticks::From(*start) : 0);
}

ExchangeResult InventoryManager::CheckExchange(std::span<const Change> changes) const {
    for (const Change& change : changes) {
        long long total = 0;
        if (change.item == Item::unlimitedLives) {
            total = change.amount;
        } else {
            total = GetItemCount(change.item);
            // Adds up all changes to the same item. With 8 coins, changes of -5 and -4 give -1 and
            // are refused, though either could be paid alone.
            for (const Change& other : changes) total += other.item == change.item ? other.amount : 0;
        }
        if (total < 0) return {change.item == Item::coins ? "coinShop.title" : "inventory.tooFew"};
    }
    return {};
}

// All or nothing: if one item would fall below 0, nothing is stored, nobody is notified and
// alsoStore isn't called.
ExchangeResult InventoryManager::Exchange(std::string_view reason, std::span<const Change> changes,
                                          const std::function<void()>& alsoStore) {
    const ExchangeResult result = CheckExchange(changes);
    if (!result) {
        Log::Info("Refused for ", reason, ": ", Join(changes, [&](const Change& change) {
                      return Text(NameOf(change.item), ' ', GetItemCount(change.item), " (", change.amount, ')');
                  }));
        return result;
    }
    std::string exchanged;
    {
        Preferences::Transaction together;
        exchanged = Join(changes, [&](const Change& change) {
            if (change.item == Item::unlimitedLives) {
                // Free hours aren't kept as a count, so they go to FreeHeartsData, and no
                // InventoryUpdated is posted for them.
                FreeHeartsData::Activate(change.amount);
                return Text(change.amount, " hours of ", NameOf(change.item));
            }
            // Read anew for each change, so that two changes to the same item build on each other.
            const int before = GetItemCount(change.item);
            StoreCount(change.item, static_cast<long long>(before) + change.amount);
            return Text(NameOf(change.item), ' ', before, " -> ", GetItemCount(change.item));
        });
        // Runs inside the transaction, so that what the caller stores goes together with the
        // counts.
        if (alsoStore) alsoStore();
    }
    Log::Info("Exchanged for ", reason, ": ", exchanged);
    // Posted after the transaction's scope has ended, so listeners that read counts find all the
    // changes made.
    for (const auto& [item, amount] : changes) {
        if (item != Item::unlimitedLives) NotificationCenter::Post(NotificationType::InventoryUpdated, item);
        if (item == Item::coins && amount < 0) {
            NotificationCenter::Post(NotificationType::VirtualCurrencySpend, -amount);
        }
    }
    return result;
}

bool InventoryManager::Consume(Item item, bool removeFromEquipped) {
    // Must be asked before the exchange, since afterwards the item is no longer full. With a
    // maximum of 5, going from 5 to 4 starts the period; going from 4 to 3 leaves the running one
    // alone.
    const bool beginsPeriod = IsItemRechargeable(item) && IsFullyCharged(item);
    const bool isForStart = removeFromEquipped || HasEquipped(item);
    const bool isConsumed = Exchange(isForStart ? "starting a level" : "use in a level", {{item, -1}}, [&] {
        if (beginsPeriod) StoreRefillStart(item, refillClock->Now());
    });
    if (!isConsumed) return false;

    if (removeFromEquipped && std::erase(itemsToEquip, item) > 0) {
        NotificationCenter::Post(NotificationType::ConsumedEquippedItem, item);
    }
    if (item != Item::lives) ReportConsumed(item, removeFromEquipped);
    return true;
}

void InventoryManager::ToggleEquip(Item item) {
    // Erasing nothing means that the item wasn't chosen yet, so it is added.
    if (std::erase(itemsToEquip, item) == 0) itemsToEquip.push_back(item);
}

bool InventoryManager::HasEquipped(Item item) const {
    return std::ranges::find(itemsToEquip, item) != itemsToEquip.end();
}

void InventoryManager::ConsumeEquipItems(bool removeFromEquipped) {
    // A copy, because Consume and the erase below both change itemsToEquip during the loop.
    const std::vector<Item> chosen = itemsToEquip;
    for (Item item : chosen) {
        if (!Consume(item, removeFromEquipped)) std::erase(itemsToEquip, item);  // only what is paid for is used
    }
}

// Empties the list before the boosts are credited, so a second call gives nothing back.
void InventoryManager::ReturnEquipItems() { ReturnBoosts(std::exchange(itemsToEquip, {})); }

void InventoryManager::ReturnBoosts(std::span<const Item> boosts) {
    std::vector<Change> back;
    for (const Item item : boosts) back.push_back({item, 1});
    if (!back.empty()) Exchange("boosts that weren't used", back);
}

bool InventoryManager::IsItemRechargeable(Item item) const { return GetRefillRule(item).maximum > 0; }

RefillRule InventoryManager::GetRefillRule(Item item) const {
    const GameplaySettings* settings = GameplaySettings::Instance();
    const PowerUpSetting* setting = settings ? settings->GetPowerUpSetting(item) : nullptr;
    // Without settings, or for an item that time doesn't refill, the default rule is returned.
    if (!setting || !setting->isRechargeable) return {};
    return {setting->maxRechargingValue, setting->replenishTime};
}

Refill InventoryManager::GetRefill(Item item) const {
    const long long ticks = refillStarts[Index(item)].Value();
    return {GetItemCount(item), ticks > 0 ? std::optional(Ticks::ToMoment(ticks)) : std::nullopt};
}

bool InventoryManager::IsFullyCharged(Item item) const { return GetRefill(item).IsFull(GetRefillRule(item)); }

int InventoryManager::GetSecondsToReplenish(Item item) const {
    return GetRefill(item).SecondsToNext(GetRefillRule(item), refillClock->Now());
}

void InventoryManager::RechargeItem(Item item) {
    if (!IsFullyCharged(item)) AddToItem("refill", item, 1);
}

void InventoryManager::CheckIfShouldRecharge(Item item) {
    // Begins a period only where none is running, so calling this again doesn't put off a refill
    // that is under way.
    if (!IsFullyCharged(item) && !GetRefill(item).periodStart) StoreRefillStart(item, refillClock->Now());
}

// Where a maximum was raised, what was full no longer is.
void InventoryManager::BeginRefills() {
    for (const auto& [item, name] : enumMembers<Item>) CheckIfShouldRecharge(item);
}

void InventoryManager::CreditPassedTime() {
    for (const auto& [item, name] : enumMembers<Item>) {
        const RefillRule rule = GetRefillRule(item);
        if (rule.period <= 0) continue;
        const Refill before = GetRefill(item);
        Refill after = before;
        after.PassTime(rule, refillClock->Now());
        // Skips items for which nothing changed, which keeps the check made every second from
        // writing each time.
        if (after == before) continue;
        if (after.count == before.count) {
            // Only the start moved, so it is stored without an exchange, and nobody is notified.
            StoreRefillStart(item, after.periodStart);
        } else {
            // The new start is stored along with the count; otherwise the same time could be
            // credited twice.
            Exchange("refill by time", {{item, after.count - before.count}},
                     [&] { StoreRefillStart(item, after.periodStart); });
        }
    }
}

Routine InventoryManager::RefillEverySecond() {
    for (;;) {
        co_await RealSeconds(1);
        // Credits by the clock and not by the number of rounds, so a late round loses no time.
        CreditPassedTime();
    }
}

bool InventoryManager::IsFirstLaunchOfInventoryManager() {
    // A missing key counts as a first launch.
    return QXPrefs::GetString(firstLaunchKey, "True") == "True";
}

void InventoryManager::SetFirstLaunchOfInventoryManager(bool isFirst) {
    QXPrefs::SetString(firstLaunchKey, isFirst ? "True" : "False");
    QXPrefs::Save();
}

// Quietly: nothing is shown yet that counts coins.
void InventoryManager::OnFirstLaunchCoins(const Notification& note) {
    if (!IsFirstLaunchOfInventoryManager()) return;
    const int before = GetItemCount(Item::coins);
    {
        // The coins and the mark that they were given are stored together, so that they aren't
        // given twice or lost.
        const Preferences::Transaction together;
        StoreCount(Item::coins, static_cast<long long>(before) + note.Get<int>());
        SetFirstLaunchOfInventoryManager(false);
    }
    Log::Info("Exchanged for the first coins: coins ", before, " -> ", GetItemCount(Item::coins));
}

int InventoryManager::GetTotalPowerUpsAvailable() const {
    int total = 0;
    for (const auto& [item, name] : enumMembers<Item>) total += Items::IsPowerUp(item) ? GetItemCount(item) : 0;
    return total;
}

std::string InventoryManager::GetInventoryJSON() const {
    std::string json = "{";
    for (const auto& [item, name] : enumMembers<Item>) {
        // Items with a count of 0 are left out. A text longer than the opening brace means that an
        // entry came before, so a comma is needed; with no items the result is {}.
        if (GetItemCount(item) > 0) json += Text(json.size() > 1 ? "," : "", '"', name, "\":", GetItemCount(item));
    }
    return json + "}";
}
