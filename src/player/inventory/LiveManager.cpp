/*
 * Answers the game's questions about lives from InventoryManager and adds the rules for playing
 * free. It keeps no count of its own, so counts, refill rules and changes all go through the
 * inventory.
 */
#include "player/inventory/LiveManager.h"

#include "core/messages/NotificationCenter.h"
#include "player/inventory/FreeHeartsData.h"
#include "player/inventory/InventoryManager.h"
#include "player/stats/StatsManager.h"
#include "ports/Port.h"
#include "ports/StorePort.h"

namespace {

constexpr VorlandexInventoryItem lives = VorlandexInventoryItem::lives;
REGISTER(LiveManager);

InventoryManager& Inventory() { return *InventoryManager::Instance(); }

}  // namespace

void LiveManager::OnBegin() {
    // A win gives back the life that the level took. After a free game with full lives nothing is
    // added, as RechargeItem stops at the maximum.
    NotificationCenter::AddListener({this, &LiveManager::RechargeLife}, NotificationType::GameWon);
}

int LiveManager::Lives() const { return Inventory().GetItemCount(lives); }
int LiveManager::MaxRechargeableLives() const { return Inventory().GetRefillRule(lives).maximum; }
int LiveManager::LifeReplenishTimeInSeconds() const { return Inventory().GetRefillRule(lives).period; }
int LiveManager::SecondsLeftToReplenishALife() const { return Inventory().GetSecondsToReplenish(lives); }

bool LiveManager::HasInfiniteLives() const {
    return Port<StorePort>::Get().HasActiveSubscription() || FreeHeartsData::IsRunning();
}

// Before the first completed level playing is free too. While there is no StatsManager, only
// unlimited lives count.
bool LiveManager::IsPlayingFree() const {
    const StatsManager* stats = StatsManager::Find();
    return HasInfiniteLives() || (stats && stats->NumOfLevelsCompleted() == 0);
}

void LiveManager::ConsumeLife(bool debug) {
    if (debug || !IsPlayingFree()) Inventory().Consume(lives, true);
}

void LiveManager::RechargeLife() { Inventory().RechargeItem(lives); }
