// Boosts for levels won in a row.
#pragma once

#include <vector>

#include "ports/VorlandexInventoryItem.h"

struct WinStreakPort {
    virtual ~WinStreakPort() = default;
    virtual bool IsActive() const { return false; }
    // Only the last unlocked level counts.
    virtual bool CountsThisLevel() const { return false; }
    virtual int GetTier() const { return 0; }  // up to 3
    virtual std::vector<VorlandexInventoryItem> GetStartPowerUps(int /*tier*/) const { return {}; }
    virtual void SetWinGames(int /*count*/) {}

    bool IsAtStake() const { return IsActive() && CountsThisLevel() && GetTier() > 0; }
};
