// As many of each item as the number says; below 0 they are taken.
#include "core/GameConstants.h"
#include "devtools/CheatsManager.h"
#include "devtools/DevTools.h"
#include "player/inventory/FreeHeartsData.h"
#include "player/inventory/InventoryManager.h"
#include "player/inventory/Items.h"
#include "player/inventory/LiveManager.h"

namespace {

using Item = VorlandexInventoryItem;

// A negative count takes items away. The exchange can be refused; the message then says so, and in
// both cases shows the count read after the attempt.
void Give(Item item, int count) {
    CheatsManager& cheats = *CheatsManager::Instance();
    InventoryManager& inventory = *InventoryManager::Instance();
    const ExchangeResult given = inventory.AddToItem("cheat", item, count);
    cheats.Say(NameOf(item), given ? ": " : " stays as it is: ", inventory.GetItemCount(item));
}

// Takes exactly what is there: 7 items give a count of -7.
void TakeAll(Item item) { Give(item, -InventoryManager::Instance()->GetItemCount(item)); }

// Also a trial of how errors are told: this one is none.
void ResetCoins() {
    TakeAll(Item::coins);
    CheatsManager::Instance()->Fail("Coins Negative.");
}

void TakeAllLives() {
    LiveManager& lives = *LiveManager::Instance();
    while (lives.Lives() > 0) lives.ConsumeLife(true);
}

void FillLives() {
    LiveManager& lives = *LiveManager::Instance();
    while (!lives.IsFull()) lives.RechargeLife();
}

}  // namespace

std::vector<DevTool> DevTools::ItemTools() {
    std::vector<DevTool> tools = {
        {"No coins", ResetCoins, "coins", "All coins are gone then."},
        {"No hearts", TakeAllLives, "powerUpIcon_lives"},
        {"All hearts", FillLives, "powerUpIcon_lives"},
        {"Two free hours", [] { FreeHeartsData::Activate(2); }, "unlimitedLives"},
    };
    tools.push_back({"As many as the number says, also below 0"});
    // Goes through the names of the enum, so an item added there gets its button without a change
    // here.
    for (const auto& [item, name] : enumMembers<Item>) {
        // The item is captured by value because the action outlives this loop. The number is read
        // at the tap; without one nothing is given.
        const auto give = [item] {
            if (const auto count = CheatsManager::Instance()->Number()) Give(item, *count);
        };
        tools.push_back({std::string(name), give, Items::GetSpriteName(item)});
    }
    return tools;
}
