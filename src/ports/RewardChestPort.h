// Reward chests that wait to be opened after a level, and the sun chest that fills with each star.
#pragma once

#include "ports/RewardChest.h"

struct RewardChestPort {
    virtual ~RewardChestPort() = default;
    virtual void QueueForLevelInfo(RewardInfo /*info*/) {}
};

struct SunChestPort {
    virtual ~SunChestPort() = default;
    virtual void IncrementSunChestBy(int /*suns*/) {}
};
