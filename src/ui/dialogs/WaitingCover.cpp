#include "ui/dialogs/WaitingCover.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "engine/time/RoutineRunner.h"

WaitingCover::WaitingCover(double longestSeconds) : time(RoutineRunner::Game()) {
    NotificationCenter::Post(NotificationType::UI_ShowBlockingThrobbler);
    time.Start(LiftAfter(longestSeconds));
}

void WaitingCover::Lift() {
    if (std::exchange(isDown, false)) NotificationCenter::Post(NotificationType::UI_HideBlockingThrobbler);
}

Routine WaitingCover::LiftAfter(double seconds) {
    co_await RealSeconds(seconds);
    Lift();
}
