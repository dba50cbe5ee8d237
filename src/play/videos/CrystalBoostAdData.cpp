/*
 * Reads weighted boosts from a remote text and draws the rewards from a bag filled with them.
 */
#include "play/videos/CrystalBoostAdData.h"

#include "core/settings/RemoteValues.h"
#include "core/utils/WeightedBag.h"
#include "player/inventory/Items.h"

namespace {

constexpr const char* group = "Crystal Boost Ads";

WeightedBag<VorlandexInventoryItem> FillBag() {
    WeightedBag<VorlandexInventoryItem> bag;
    for (const auto& [item, weight] : BoostAdRewardData::Parse(RemoteValues::Get<std::string>(group, "rewards"))) {
        bag.Add(item, weight);
    }
    return bag;
}

}  // namespace

std::vector<BoostAdRewardData> BoostAdRewardData::Parse(std::string_view text) {
    std::vector<BoostAdRewardData> rewards;
    for (const std::string& entry : RemoteValues::Split(text)) {
        const std::vector<std::string> parts = RemoteValues::Split(entry, '_');
        // Added before it is read, so a bad entry stays in the list, with coins or weight 0.
        BoostAdRewardData& reward = rewards.emplace_back();
        // The first part is the name and the last the weight; anything between them is ignored.
        Items::ParseItem(parts.front(), reward.item);
        reward.weight = RemoteValues::Parse<int>(parts.back()).value_or(0);
    }
    return rewards;
}

bool CrystalBoostAdData::IsEnabled() { return RemoteValues::Get<bool>(group, "isEnabled"); }

VorlandexInventoryItem CrystalBoostAdData::GetRandomReward() {
    // Filled at the first draw: remote values that change later have no effect on it.
    static WeightedBag<VorlandexInventoryItem> prizeBag = FillBag();
    // Coins mean that there was nothing to draw; Decide in ElementWatchVideoADForPowerup.cpp turns
    // them into beginWithGem.
    return prizeBag.IsEmpty() ? VorlandexInventoryItem::coins : prizeBag.Next();
}
