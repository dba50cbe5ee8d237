/*
 * Stops and restarts the clock by reason, and posts GamePause only if it ran before, GameResume
 * only if it stood and now runs again.
 */
#include "play/launch/GamePause.h"

#include "core/messages/NotificationCenter.h"
#include "engine/time/Clock.h"

void GamePause::Hold(std::string_view reason) {
    const bool wasRunning = Clock::Scale() > 0;
    Clock::HoldScale(reason, 0);
    if (wasRunning) NotificationCenter::Post(NotificationType::GamePause);
}

void GamePause::Release(std::string_view reason) {
    const bool wasRunning = Clock::Scale() > 0;
    Clock::ReleaseScale(reason);
    if (!wasRunning && Clock::Scale() > 0) NotificationCenter::Post(NotificationType::GameResume);
}
