// When wins in a row count, and what they bring: the remote group "WinStreak".
#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "core/time/Windows.h"
#include "ports/VorlandexInventoryItem.h"

struct WinStreakPowerUp {
    VorlandexInventoryItem item;
    int amount = 0;
};

struct WinStreakData {
    static constexpr int tiers = 3;

    bool IsEnabled = false;
    Moment EventStartDate = {};  // on the device's own clock
    std::chrono::days daysActive = {};
    std::chrono::days daysInactive = {};
    std::array<std::vector<WinStreakPowerUp>, tiers> rewards = {};
    int min_level = 0;  // completed levels

    static WinStreakData ParseFromDynamicData();
    static std::vector<WinStreakPowerUp> ParseRewards(std::string_view tier);  // "beginWithBomb,1|beginWithGem,2"
};
