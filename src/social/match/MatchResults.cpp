/*
 * Fills the rows that show after a match what this player and the opponent have reached. A goal's
 * row is given its goal first, counts this player's number up and leaves the opponent's blank
 * until that value is handed in. The score row fills itself when enabled and sets its marks a
 * moment later. Both leave the drawing to one value per player.
 */
#include "social/match/MatchResults.h"

#include <cmath>

#include "core/tween/MyTween.h"
#include "levels/LevelTemplate.h"
#include "play/launch/LevelLauncher.h"
#include "social/match/MultiplayerManager.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/ShownNumber.h"

REGISTER(MatchValue);
REGISTER(MultiplayerObjectiveGameOverItem);
REGISTER(MultiplayerScoreObjectiveGameOverItem);

namespace {

void PlayMark(bool hasPassed) {
    SoundManager::Play(hasPassed ? SoundEvent::GameOver_ObjectiveReached : SoundEvent::GameOver_ObjectiveNotReached);
}

}  // namespace

// ---- one player

void MatchValue::Describe(Class<MatchValue>& c) {
    c.Field("actualLabel", &MatchValue::actualLabel);
    c.Field("passed", &MatchValue::passed);
    c.Field("failed", &MatchValue::failed);
}

// Stops a count that still runs, because its next step would write over the new number and its end
// would set a mark again.
void MatchValue::Show(const std::string& number) {
    MyTween::StopAnimation(*this, counting);
    passed->SetActive(false);
    failed->SetActive(false);
    actualLabel->SetText(number);
}

void MatchValue::Mark(bool hasPassed) {
    passed->SetActive(hasPassed);
    failed->SetActive(!hasPassed);
}

// With 3 of 5 the colour never changes and the failed mark comes at the end. With 7 of 5 the
// number passes as soon as it rounds to 5, before the second is over.
void MatchValue::CountTo(int actual, int target, bool isHeard) {
    const auto show = [this, target](float value) {
        const int reached = static_cast<int>(std::lround(value));
        actualLabel->SetText(TwoDigits(reached));
        actualLabel->color = Color::FromHex(reached >= target ? 0x00ff30 : 0xfdd414);
        if (reached >= target) passed->SetActive(true);
    };
    const auto end = [this, actual, target, isHeard] {
        Mark(actual >= target);
        if (isHeard) PlayMark(actual >= target);
    };
    // Clears the mark of an earlier count, then draws zero at once. A target of 0 is therefore met
    // before the count begins.
    Show({});
    show(0);
    counting =
        MyTween::ValueTo(*this, 0, static_cast<float>(actual), 1, show, {.OnComplete = end, .useRealTime = true});
}

// ---- a goal

void MultiplayerObjectiveGameOverItem::Describe(Class<MultiplayerObjectiveGameOverItem>& c) {
    c.Field("icon", &MultiplayerObjectiveGameOverItem::icon);
    c.Field("targetLabel", &MultiplayerObjectiveGameOverItem::targetLabel);
    c.Field("self", &MultiplayerObjectiveGameOverItem::self);
    c.Field("opponent", &MultiplayerObjectiveGameOverItem::opponent);
}

void MultiplayerObjectiveGameOverItem::SetObjective(const LevelObjective& newObjective, int actual) {
    icon->Show(newObjective);
    // Kept for AnimateOpponentValue, which gets only a value and would otherwise measure it
    // against 0.
    target = newObjective.targetValue;
    targetLabel->SetText(TwoDigits(target));
    opponent->Show({});
    self->CountTo(actual, target, true);
}

// Silent, so that a row plays the sound of a mark for this player's result only.
void MultiplayerObjectiveGameOverItem::AnimateOpponentValue(int value) { opponent->CountTo(value, target, false); }

// ---- the score

void MultiplayerScoreObjectiveGameOverItem::Describe(Class<MultiplayerScoreObjectiveGameOverItem>& c) {
    c.Field("icon", &MultiplayerScoreObjectiveGameOverItem::icon);
    c.Field("targetLabel", &MultiplayerScoreObjectiveGameOverItem::targetLabel);
    c.Field("self", &MultiplayerScoreObjectiveGameOverItem::self);
    c.Field("opponent", &MultiplayerScoreObjectiveGameOverItem::opponent);
}

void MultiplayerScoreObjectiveGameOverItem::OnEnable() {
    icon->ShowScore();
    const LevelLauncher* launcher = LevelLauncher::Find();
    // Without a launcher or a play the score shows as zero, the target stays blank and no marks
    // are set.
    const std::optional<PlayedLevel> play = !launcher                     ? std::nullopt
                                            : launcher->IsPlayingALevel() ? launcher->SummarizeRunningLevel()
                                                                          : launcher->LastPlay();
    self->Show(GroupedDigits(play ? play->result.score : 0));
    const MultiplayerManager* match = MultiplayerManager::Find();
    opponent->Show(GroupedDigits(match ? match->OpponentScore() : 0));
    targetLabel->SetText(play ? GroupedDigits(play->level.bronzeThreshold) : "");
    // Reaching the threshold exactly is enough.
    if (play) Start(ShowMarks(play->result.score >= play->level.bronzeThreshold));
}

// The match ends for both at once: whoever is told of here has what it takes.
Routine MultiplayerScoreObjectiveGameOverItem::ShowMarks(bool hasPassed) {
    co_await RealSeconds(0.3);
    self->Mark(hasPassed);
    opponent->Mark(true);
    PlayMark(hasPassed);
}
