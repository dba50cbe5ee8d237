/*
 * Speeds up the clock while a won level plays out its bonuses. From the moment the goals are met
 * until there is a result, OnUpdate raises the time scale with the seconds passed, and further
 * rounds and touches multiply it. Stop resets the count and gives the scale back.
 */
#include "play/board/QuickEnd.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "engine/input/Input.h"
#include "engine/time/Clock.h"
#include "play/board/LevelView.h"

REGISTER(QuickEnd);

namespace {

constexpr std::string_view reason = "quick end of a level";

}  // namespace

void QuickEnd::OnCreate() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &QuickEnd::OnRound}, ObjectivesMet);
    for (const NotificationType end : {GameWon, KillLevel, GameStart}) {
        NotificationCenter::AddListener({this, &QuickEnd::Stop}, end);
    }
}

void QuickEnd::OnRound() {
    // The first round comes with the goals themselves and doesn't hurry.
    if (++rounds > 1) Hurry();
}

// Never a paused game.
void QuickEnd::OnUpdate() {
    constexpr float calm = 1, growth = 0.25f, most = 6;
    TilePuzzleController* level = LevelView::CurrentLevel();
    const bool isWon =
        level && !level->start.isEndless && !level->ending.Result() && level->progress.AreAllObjectivesMet();
    if (!isWon || Clock::Scale() <= 0) return;
    // Unscaled, or the raised speed would feed its own growth.
    seconds += Clock::UnscaledDelta();
    if (Input::WasPressed()) Hurry();
    // Five seconds in, after one touch: 1.5 * (1 + 0.25 * 4) = 3. The cap of 6 holds for all
    // factors together.
    Clock::HoldScale(reason, std::min(haste * (1 + growth * std::max(0.0f, seconds - calm)), most));
}

void QuickEnd::Stop() {
    seconds = 0;
    rounds = 0;
    haste = 1;
    Clock::ReleaseScale(reason);
}
