// Chests that the player wins. Each is owed from that moment on (player/inventory/Owed.h), waits until it can be shown
// on the map, and is paid as its lid opens. Whoever gives one names it, so that it comes once:
//
//     RewardChestManager::Win("sun chest 12", {.chestMaterial = ChestType::sunChest}, [] { Suns::BeginAnew(); });
//
// It opens by itself after the level; Show() opens it at once.
#pragma once

#include <functional>
#include <span>
#include <string>

#include "core/SingleInstance.h"
#include "player/inventory/Owed.h"
#include "ui/screens/SRResources.h"

class RewardChestManager : public SingleInstance<RewardChestManager> {
  public:
    // GUI_OpenChestDialog is the older one, in which a reel of prizes spins.
    const ResourceRef* screen = &SRResources::CanvasScreens::GUI_ChestRewardDialog;

    // Without prizes in it, one is drawn from the loot of its kind; without words, it has those of its kind.
    // `alsoStore` is stored in the same moment. False: it was won before.
    static bool Win(std::string id, RewardInfo chest, const std::function<void()>& alsoStore = {});

    // False where no such chest waits, or its screen can't be made. `then` runs when it is closed.
    bool Show(std::string_view id, std::function<void()> then = {});
    bool ProcessQueuedRewards();  // the oldest one

    // All stars of an island bring a chest, once, also for islands that were completed before there were chests.
    // Several islands share one. False: there is none to show.
    bool ShowChestForAllStars();

    // As the lid opens. What else the prize brings was stored when it was won.
    static void Pay(const Debt& chest);

    static ChestPrizeData SelectChestPrize(ChestType type);
    static std::size_t GetRandomLootIndex(std::span<const ChestLoot> loot);
    static std::string getChestPopupTitle(ChestType type);
    static std::string getChestPopupDescription(ChestType type);
    static bool canDoubleRewards(ChestType type);  // by a video; some kinds draw it anew each time

    void OnStart() override;

  private:
    static void WinChestForAllStars();
};
