/*
 * Turns the remote settings of the win streak into one plain value. The switch, dates and level
 * limit are read directly, while the presents come as a JSON object with one string per tier,
 * which ParseRewards takes apart. Entries it can't read are left out and the rest still count.
 */
#include "events/streak/WinStreakData.h"

#include <nlohmann/json.hpp>

#include "core/net/ServerTime.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "player/inventory/Items.h"

WinStreakData WinStreakData::ParseFromDynamicData() {
    constexpr const char* group = "WinStreak";
    const auto days = [](const char* key) { return std::chrono::days(RemoteValues::Get<int>(group, key)); };
    WinStreakData data{.IsEnabled = RemoteValues::Get<bool>(group, "enabled"),
                       .EventStartDate = ServerTime::NeedTime(RemoteValues::Get<std::string>(group, "start_date")),
                       .daysActive = days("active_days"),
                       .daysInactive = days("inactive_days"),
                       .min_level = RemoteValues::Get<int>(group, "min_level")};
    const Json rewards = ParseJson(RemoteValues::Get<std::string>(group, "rewards"));
    for (int tier = 1; tier <= WinStreakData::tiers; ++tier) {
        // "Tier1" goes to index 0 and "Tier3" to index 2. A missing tier makes at() throw instead
        // of leaving its list empty.
        data.rewards[static_cast<std::size_t>(tier - 1)] =
            ParseRewards(rewards.at(Text("Tier", tier)).get<std::string>());
    }
    return data;
}

std::vector<WinStreakPowerUp> WinStreakData::ParseRewards(std::string_view tier) {
    std::vector<WinStreakPowerUp> powerUps;
    for (const std::string& entry : RemoteValues::Split(tier, '|')) {
        const std::vector<std::string> parts = RemoteValues::Split(entry);
        WinStreakPowerUp powerUp{};
        // The length is checked first because parts[0] and parts[1] are read next. From
        // "beginWithBomb,1|beginWithGem" only the bomb remains.
        if (parts.size() < 2 || !Items::ParseItem(parts[0], powerUp.item)) continue;
        const auto amount = RemoteValues::Parse<int>(parts[1]);
        if (!amount) continue;
        powerUp.amount = *amount;
        powerUps.push_back(powerUp);
    }
    return powerUps;
}
