// Reward chests that wait to be opened after a level.
#pragma once

#include "ports/RewardChest.h"

struct RewardChestPort {
    virtual ~RewardChestPort() = default;
    // Shown after the level; the queue is stored with every change.
    virtual void QueueForLevelInfo(RewardInfo /*info*/) {}
    // Shows the next of them. False where none waits.
    virtual bool ProcessQueuedRewards() { return false; }
    // At once, with the loot of its kind. False where nobody shows chests: the reward stays due.
    virtual bool ShowSingleRewardChest(ChestType /*type*/) { return false; }
    // All that an earlier run left, stored once. False where nobody takes them: they stay where they are.
    virtual bool RestoreQueue(std::vector<RewardInfo> /*infos*/) { return false; }
};
