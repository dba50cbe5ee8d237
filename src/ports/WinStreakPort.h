// Boosts for levels won in a row.
#pragma once

#include <functional>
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

    // Screens that tell what giving up or leaving would cost: a streak, or a crew's first attempt.
    virtual void WarnBeforeGivingUp(std::function<void()> /*accept*/, std::function<void()> decline, int /*cost*/) {
        decline();
    }
    virtual void WarnBeforeQuitting(std::function<void()> quit, std::function<void()> /*resume*/) { quit(); }

    bool IsAtStake() const { return IsActive() && CountsThisLevel() && GetTier() > 0; }
};
