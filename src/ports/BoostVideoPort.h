// A start boost in exchange for a video, offered in the level dialog.
#pragma once

#include <optional>

#include "ports/VorlandexInventoryItem.h"

struct BoostVideoPort {
    virtual ~BoostVideoPort() = default;
    // Decided once for each level: which boost is offered there.
    virtual std::optional<VorlandexInventoryItem> OfferedBoost() { return std::nullopt; }
    virtual void ForgetDecision() {}
    virtual bool IsGivingBoostRewardForVideo() const { return false; }
};
