// The time by which things come back to the player. As long as the device runs it goes by the device's own count: a
// wall clock that is moved neither freezes refills nor fills the purse. Only after a restart of the device the wall
// clock is asked again.
#pragma once

#include "core/time/Windows.h"

class PlayerClock {
  public:
    PlayerClock();
    Moment Now() const;

  private:
    Moment deviceStart;
    bool followsWall = false;
};
