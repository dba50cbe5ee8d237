// The time by which items refill. As long as the device runs it goes by the device's own count: a wall clock that is
// moved neither freezes refills nor fills the purse. Only after a restart of the device the wall clock is asked again.
#pragma once

#include "player/inventory/Refill.h"

class RefillClock {
  public:
    RefillClock();
    UtcSeconds Now() const;

  private:
    UtcSeconds deviceStart;
    bool followsWall = false;
};
