#include "play/board/QuickEnd.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "engine/input/Input.h"
#include "engine/time/Clock.h"

REGISTER(QuickEnd);

namespace {

constexpr std::string_view reason = "quick end of a level";

}  // namespace

void QuickEnd::OnCreate() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &QuickEnd::Begin}, ObjectivesMet);
    for (const NotificationType end : {GameWon, KillLevel, GameStart}) {
        NotificationCenter::AddListener({this, &QuickEnd::Stop}, end);
    }
}

// Never a paused game.
void QuickEnd::OnUpdate() {
    constexpr float quicker = 1.5f, most = 5;
    if (!isRunning || !Input::WasPressed() || Clock::Scale() <= 0) return;
    pace = std::min(pace * quicker, most);
    Clock::HoldScale(reason, pace);
}

void QuickEnd::Stop() {
    isRunning = false;
    pace = 1;
    Clock::ReleaseScale(reason);
}
