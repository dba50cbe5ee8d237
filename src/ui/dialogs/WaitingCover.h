// Covers the screen while the player must wait. It goes with whoever holds it: a routine that ends in any way takes its
// cover along. After its time it lifts by itself, so that nobody is ever shut out.
//
//     const WaitingCover cover;
//     co_await Until([&] { return transfer.IsDone() || cover.HasEnded(); });
#pragma once

#include "engine/time/Routine.h"

class WaitingCover {
  public:
    explicit WaitingCover(double longestSeconds = 30);  // that the player waits
    ~WaitingCover() { Lift(); }
    WaitingCover(const WaitingCover&) = delete;
    WaitingCover& operator=(const WaitingCover&) = delete;

    void Lift();
    bool HasEnded() const { return !isDown; }

  private:
    Routine LiftAfter(double seconds);

    bool isDown = true;
    RoutineOwner time;
};
