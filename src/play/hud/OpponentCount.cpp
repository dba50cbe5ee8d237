/*
 * Shows how much the opponent still lacks, in score or in one objective; a negative objective
 * index means the score. OnCreate listens for the matching kind of progress, and the handlers
 * subtract it from the level's target and pass the rest to Show. Show switches the sign on, and
 * the start of a game hides it again.
 */
#include "play/hud/OpponentCount.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "play/board/LevelView.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/ShownNumber.h"

REGISTER(OpponentCount);

void OpponentCount::Describe(Class<OpponentCount>& c) {
    c.Field("sign", &OpponentCount::sign);
    c.Field("number", &OpponentCount::number);
    c.Field("passed", &OpponentCount::passed);
    c.Field("objective", &OpponentCount::objective);
}

void OpponentCount::OnCreate() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &OpponentCount::Leave}, GameStart);
    if (objective < 0) {
        NotificationCenter::AddListener({this, &OpponentCount::OnScore}, UpdateOtherPlayerScore);
    } else {
        NotificationCenter::AddListener({this, &OpponentCount::OnObjective}, UpdateObjectiveMultiplayerHUD);
    }
}

void OpponentCount::Leave() {
    // The old remaining number is kept, but Show finds the sign off next time and does not count
    // down from it.
    sign->SetActive(false);
    passed->SetActive(false);
}

void OpponentCount::OnObjective(const Notification& note) {
    const auto progress = note.Get<OpponentProgress>();
    const TilePuzzleController* level = LevelView::CurrentLevel();
    // The notification carries the index of one objective, so a counter for another one ignores
    // it.
    if (progress.objective != objective || !level) return;
    const auto& objectives = level->levelTemplate.objectives;
    if (objective < std::ssize(objectives)) {
        Show(objectives[static_cast<std::size_t>(objective)].targetValue - progress.actual);
    }
}

void OpponentCount::OnScore(const Notification& note) {
    const TilePuzzleController* level = LevelView::CurrentLevel();
    if (level && !level->start.isEndless) Show(level->levelTemplate.bronzeThreshold - note.Get<int>());
}

// The mark stays once it shows.
void OpponentCount::Show(int newRemaining) {
    // A count that is still running would go on writing its old numbers over the new one.
    MyTween::StopAnimation(*this, countId);
    // Progress beyond the target counts as nothing left: a target of 5 and an actual 7 give 0, not
    // -2.
    const int before = std::exchange(remaining, std::max(newRemaining, 0));
    // Must be read before the next line switches the sign on.
    const bool isFirst = !sign->IsActiveSelf();
    sign->SetActive(true);
    if (remaining == 0 && !passed->IsActiveSelf()) {
        passed->SetActive(true);
        SoundManager::Play(SoundEvent::MultiplayerOtherPlayMetAnObjective);
    }
    // Follows the mark and not the number, so a later rest above zero does not bring the number
    // back.
    number->Host().SetActive(!passed->IsActiveSelf());
    // Objectives, and the first number after the sign was off, appear at once. Only later changes
    // of the score are counted through over half a second.
    if (isFirst || objective >= 0 || !IsRunning()) return ShowNumber(remaining);
    countId = MyTween::ValueTo(*this, static_cast<float>(before), static_cast<float>(remaining), 0.5f,
                               [this](float value) { ShowNumber(static_cast<int>(std::lround(value))); });
}

void OpponentCount::ShowNumber(int shown) { number->SetText(objective < 0 ? GroupedDigits(shown) : TwoDigits(shown)); }
