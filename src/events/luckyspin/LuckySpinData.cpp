#include "events/luckyspin/LuckySpinData.h"

#include <algorithm>

#include "core/settings/RemoteValues.h"
#include "player/inventory/Items.h"
#include "player/stats/StatsManager.h"

std::vector<SpinPrizeData> SpinPrizeData::Parse(std::string_view text) {
    std::vector<SpinPrizeData> prizes;
    const std::vector<std::string> parts = RemoteValues::Split(text);
    for (std::size_t i = 0; i + 2 < parts.size(); i += 3) {
        SpinPrizeData& slot = prizes.emplace_back();
        Items::ParseItem(parts[i], slot.prize.item);
        slot.prize.count = RemoteValues::Parse<int>(parts[i + 1]).value_or(0);
        slot.weight = RemoteValues::Parse<int>(parts[i + 2]).value_or(0);
    }
    return prizes;
}

LuckySpinData::LuckySpinData() {
    constexpr const char* group = "Lucky Spin";
    const StatsManager* stats = StatsManager::Find();
    const std::string payer = stats && stats->SpendCount() > 0 ? "_Payer" : "_NonPayer";
    const auto number = [&payer](const std::string& key) { return RemoteValues::Get<int>(group, key + payer); };
    const auto flag = [&payer](const std::string& key) { return RemoteValues::Get<bool>(group, key + payer); };
    isEnabled = flag("isEnabled");
    adLimit = number("adLimit");
    costHCSpin = number("costHCSpin");
    scaleHCSpin = number("scaleHCSpin");
    maxHCSpin = number("maxHCSpin");
    isPaidSpinEnabled = flag("isHCSpinEnabled") && std::min({costHCSpin, scaleHCSpin, maxHCSpin}) >= 0;
    secondsToRefresh = 60.0 * number("refreshTimeInMinutes");
    prizes = SpinPrizeData::Parse(RemoteValues::Get<std::string>(group, "rewards" + payer));

    constexpr int highestWeight = 10'000;  // the bag holds each turn of a round
    for (std::size_t slot = 0; slot < prizes.size(); ++slot) {
        const SpinPrizeData& held = prizes[slot];
        isEnabled = isEnabled && Items::GiftOf(held.prize.count) > 0 && held.weight <= highestWeight;
        if (isEnabled) bag.Add(static_cast<int>(slot), held.weight);
    }
}

bool LuckySpinData::IsSpinEnabled() const { return isEnabled && prizes.size() == slots && !bag.IsEmpty(); }
