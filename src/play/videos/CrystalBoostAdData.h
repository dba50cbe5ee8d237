// Which start boost a video brings: each comes as often as its weight says. The remote group "Crystal Boost Ads".
#pragma once

#include <string_view>
#include <vector>

#include "ports/VorlandexInventoryItem.h"

struct BoostAdRewardData {
    VorlandexInventoryItem item = VorlandexInventoryItem::coins;  // also for a name that is no item
    int weight = 0;

    static std::vector<BoostAdRewardData> Parse(std::string_view text);  // "beginWithBomb_60,beginWithGem_30"
};

namespace CrystalBoostAdData {

bool IsEnabled();
VorlandexInventoryItem GetRandomReward();  // from a bag that is filled once a run

}  // namespace CrystalBoostAdData
