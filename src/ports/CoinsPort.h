// Coins that floors below the inventory give to the player.
#pragma once

#include <functional>

struct CoinsPort {
    virtual ~CoinsPort() = default;
    // What `alsoStore` writes to the preferences is stored in the same moment. False: nothing was given or stored.
    virtual bool GiveCoins(int /*amount*/, const std::function<void()>& /*alsoStore*/) { return false; }
};
