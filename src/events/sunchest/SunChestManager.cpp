/*
 * Collects suns for new stars and turns a full count into a chest. The functions in AsFeature are
 * what the rest of the game works with: gain counts the stars, earn adds them up to the maximum,
 * sign draws the state and open wins the chest or explains it. Nothing is kept here, as the suns
 * lie in the inventory and the number of opened chests in QXPrefs.
 */
#include "events/sunchest/SunChestManager.h"

#include <algorithm>

#include "core/prefs/QXPrefs.h"
#include "engine/base/Text.h"
#include "play/chests/RewardChestManager.h"
#include "player/inventory/ImageReferenceManager.h"
#include "player/inventory/InventoryManager.h"
#include "ui/screens/GUIManager.h"

namespace {

using enum VorlandexInventoryItem;

constexpr const char* claimsKey = "sunsClaims";

MapSign Sign() {
    const int most = SunChestManager::MaxRechargeableSunChests();
    // Capped for display, as the inventory may hold more suns than the maximum.
    const int suns = std::min(SunChestManager::TotalSunChest(), most);
    const bool isFull = SunChestManager::IsFull();
    return {.picture = ImageReferenceManager::getChestIcon(ChestType::sunChest, isFull),
            .text = Text(suns, '/', most),
            .isToCollect = isFull,
            .share = most > 0 ? static_cast<float>(suns) / static_cast<float>(most) : 0};
}

// Emptied as the chest is won: from then on it is owed, whatever happens to the game.
void BeginAnew() {
    // Takes every sun there is, also those above the maximum. The claim is counted in the callback
    // of the exchange.
    InventoryManager::Instance()->Exchange("sun chest", {{Sunchest, -SunChestManager::TotalSunChest()}},
                                           [] { QXPrefs::SetInt(claimsKey, SunChestManager::getClaims() + 1); });
}

}  // namespace

Feature SunChestManager::AsFeature() {
    return {.name = "sunchest",
            .gain = [](const PlayedLevel& play) { return play.NewStars(); },
            .earn = IncrementSunChestBy,
            .sign = Sign,
            .open = Open};
}

int SunChestManager::TotalSunChest() { return InventoryManager::Instance()->GetItemCount(Sunchest); }

int SunChestManager::MaxRechargeableSunChests() {
    return InventoryManager::Instance()->GetRefillRule(Sunchest).maximum;
}

bool SunChestManager::IsFull() {
    // Without the first test a maximum of 0 would make an empty chest count as full.
    return MaxRechargeableSunChests() > 0 && TotalSunChest() >= MaxRechargeableSunChests();
}

int SunChestManager::getClaims() { return QXPrefs::GetInt(claimsKey); }

void SunChestManager::IncrementSunChestBy(int suns) {
    // With 18 of 20 suns, three new ones add only two. At or above the maximum nothing is
    // exchanged.
    const int fitting = std::min(suns, MaxRechargeableSunChests() - TotalSunChest());
    if (fitting > 0) InventoryManager::Instance()->Exchange("new stars", {{Sunchest, fitting}});
}

void SunChestManager::Open() {
    if (!IsFull()) {
        GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_SunChestPopup);
        return;
    }
    // Built once and before Win, because BeginAnew raises the number of claims and Show needs the
    // same id. After four claims it is "sun chest 5".
    const std::string id = Text("sun chest ", getClaims() + 1);
    RewardChestManager::Win(id, {.chestMaterial = ChestType::sunChest}, BeginAnew);
    RewardChestManager::Instance()->Show(id);
}
