// A gift for each day on which the game is opened. Fifteen lie in a row, then it begins anew. One that isn't taken
// waits, also while the next ones come.
#pragma once

#include <string>
#include <vector>

#include "play/launch/Feature.h"
#include "ports/VorlandexInventoryItem.h"

namespace DailyReward {

constexpr int days = 15;

struct Gift {
    bool isChest = true;
    VorlandexInventoryItem item = VorlandexInventoryItem::coins;  // one of it, where it is no chest
};
Gift GiftOf(int day);  // from 0

Feature AsFeature();

void Unlock(int daysUnplayed);
std::vector<int> Waiting();     // days whose gifts can be taken, oldest first
int CurrentRewardIndex();       // of these the first; without one, the next to come
int DaysTaken();                // of this row
int GetTotalRewardsUnlocked();  // through all rows

// Owes the player the gift that waits longest. From then on nothing can take it away; the debt's name, empty: none.
std::string Collect();
void Show(const std::string& debt);  // in its chest or its parcel

}  // namespace DailyReward
