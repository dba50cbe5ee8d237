#include "ui/dialogs/WaitingCover.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "engine/time/Clock.h"
#include "engine/time/RoutineRunner.h"

WaitingCover::WaitingCover(double longestSeconds) : time(RoutineRunner::Game()) {
    NotificationCenter::Post(NotificationType::UI_ShowBlockingThrobbler);
    time.Start(LiftAfter(longestSeconds));
}

void WaitingCover::Lift() {
    if (std::exchange(isDown, false)) NotificationCenter::Post(NotificationType::UI_HideBlockingThrobbler);
}

// Time away from the game doesn't count: whoever comes back finds the wait as he left it.
Routine WaitingCover::LiftAfter(double seconds) {
    for (; seconds > 0; seconds -= Clock::UnscaledDelta()) co_await NextFrame();
    Lift();
}
