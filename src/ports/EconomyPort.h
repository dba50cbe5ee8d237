// Reports what the player spends.
#pragma once

#include "ports/VorlandexInventoryItem.h"

struct EconomyPort {
    virtual ~EconomyPort() = default;
    // "inventory_item_consumed", and the attribution event `powerUpUsed` with the same properties.
    virtual void ItemConsumed(VorlandexInventoryItem, bool /*consumedBeforeGameStart*/) {}
};
