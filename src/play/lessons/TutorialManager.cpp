/*
 * Answers questions about the running tutorial and passes outside events on to it. The lesson's
 * progress lives in the level's RunningTutorial and is looked up afresh on each call; the manager
 * itself keeps only isSkipping. Shown steps and the finish are reported as milestones, and the
 * finish also stores the key that ShouldShowSkipButton reads in later plays.
 */
#include "play/lessons/TutorialManager.h"

#include <algorithm>
#include <span>
#include <utility>

#include "board/TilePuzzleController.h"
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "levels/Lessons.h"
#include "play/board/LevelView.h"
#include "play/hud/AskForHelpButton.h"
#include "play/launch/LevelLauncher.h"
#include "ports/AnalyticsPort.h"

REGISTER(TutorialManager);

namespace {

constexpr int levelsWithMilestones = 10;

// Null both without a level and once the tutorial has stopped, so callers need to test only one
// pointer.
RunningTutorial* Running() {
    TilePuzzleController* level = LevelView::CurrentLevel();
    return level && level->tutorial.IsRunning() ? &level->tutorial : nullptr;
}

// Without a launcher it is -1, which TrackMilestone turns away.
int LevelIndex() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    return launcher ? launcher->CurrentLevelIndex() : -1;
}

// Of a lesson's first steps. What the board does by itself is none.
int StepsForPlayer(const LevelTutorial& lesson, std::size_t first) {
    // first must not exceed the number of steps. Of three steps whose second is RemoveTiles, the
    // first three count as 2.
    return static_cast<int>(std::ranges::count_if(std::span(lesson.steps).first(first), [](const TutorialStep& step) {
        return step.actionType != TutorialStep::ActionType::RemoveTiles;
    }));
}

std::string DoneKey() { return Text("TutorialDoneForLevelIndex", LevelIndex()); }

}  // namespace

void TutorialManager::OnBegin() {
    using Self = TutorialManager;
    using enum NotificationType;
    NotificationCenter::AddListener({this, &Self::OnShowStep}, ShowNextTutorialStep);
    NotificationCenter::AddListener({this, &Self::OnFinished}, FinishedTutorial);
    for (NotificationType type : {ContinueTutorial, ClickedOnInGamePowerUp, FinishedInGamePowerUp}) {
        NotificationCenter::AddListener({this, &Self::OnAwaited}, type);
    }
}

const LevelTutorial* TutorialManager::GetTutorialForCurrentLevel() {
    // Running() has to be asked first, since the view and its level are used without a check.
    return Running() ? LevelView::Current()->Level()->levelTemplate.tutorial : nullptr;
}

bool TutorialManager::IsInTutorial() {
    const RunningTutorial* tutorial = Running();
    return tutorial && tutorial->IsLeading();
}

const TutorialStep* TutorialManager::CurrentStep() {
    const RunningTutorial* tutorial = Running();
    return tutorial ? tutorial->CurrentStep() : nullptr;
}

bool TutorialManager::CanUse(VorlandexInventoryItem item) {
    const TutorialStep* step = CurrentStep();
    // Without a running tutorial everything is allowed. During one, a step that names no power-up
    // bars them all.
    return !Running() || (step && step->powerUp == item);
}

bool TutorialManager::IsLent(VorlandexInventoryItem item) {
    const LevelTutorial* tutorial = GetTutorialForCurrentLevel();
    return tutorial && tutorial->IsItemAMustHave(item);
}

bool TutorialManager::ShouldShowSkipButton() { return IsInTutorial() && QXPrefs::GetInt(DoneKey()) > 0; }

void TutorialManager::FinishTutorial() {
    TutorialManager* manager = Find();
    // The flag is up only during Finish(), so OnFinished sees it only when it is called from
    // within.
    if (manager) manager->isSkipping = true;
    if (RunningTutorial* tutorial = Running()) tutorial->Finish();
    if (manager) manager->isSkipping = false;
}

void TutorialManager::OnAwaited(const Notification& note) {
    if (RunningTutorial* tutorial = Running()) tutorial->Hear(note.type);
}

// The endless mode shows steps of its own.
void TutorialManager::OnShowStep(const Notification& note) {
    // Stored before the check for a running tutorial, so that steps of the endless mode count as
    // well.
    if (note.Get<const TutorialStep*>()->showsLetterTimer) QXPrefs::SetInt(letterTimeSeenKey, 1);
    if (const RunningTutorial* tutorial = Running()) {
        // The index of the current step equals the number of steps already behind the player.
        TrackMilestone(static_cast<std::size_t>(tutorial->CurrentStepIndex()));
    }
}

void TutorialManager::OnFinished() {
    const LevelView* view = LevelView::Current();
    // Read from the template directly, because GetTutorialForCurrentLevel() gives null for a
    // tutorial that no longer runs.
    const LevelTutorial* tutorial = view && view->Level() ? view->Level()->levelTemplate.tutorial : nullptr;
    if (!tutorial || view->Level()->start.isEndless) return;
    const bool isAboutFriends = std::ranges::any_of(tutorial->steps, &TutorialStep::IsAboutFriends);
    // Only one key is written: a lesson with a step about friends is remembered by the help
    // button's key, any other by its level.
    QXPrefs::SetInt(isAboutFriends ? std::string(AskForHelpButton::seenKey) : DoneKey(), 1);
    QXPrefs::Save();
    if (!isSkipping) TrackMilestone(tutorial->steps.size());
}

// How far newcomers come: the steps of the first levels are counted through.
void TutorialManager::TrackMilestone(std::size_t stepIndex) {
    const int levelIndex = LevelIndex();
    if (levelIndex < 0 || levelIndex >= levelsWithMilestones) return;
    // Sums the player's steps of all earlier lessons and those done in this one. With 3 in earlier
    // levels and 2 done here, the grade is 5.
    int steps = 0;
    bool isOver = false;
    for (const LevelTutorial& lesson : Lessons::All()) {
        if (lesson.levelIndex < levelIndex) steps += StepsForPlayer(lesson, lesson.steps.size());
        if (lesson.levelIndex != levelIndex) continue;
        steps += StepsForPlayer(lesson, stepIndex);
        // True when OnFinished passes the full number of steps.
        isOver = stepIndex == lesson.steps.size();
    }
    Analytics::Get().GetCurrentState();
    Analytics::Get().TrackMilestone({.type = "ftue",
                                     .name = "level",
                                     .version = 1,
                                     .level = static_cast<unsigned>(levelIndex + 1),
                                     .grade = static_cast<unsigned>(steps)});
    // Completion needs the lesson of the last counted level, index 9, to be played to its end; a
    // skipped one does not come here.
    if (levelIndex == levelsWithMilestones - 1 && isOver) Analytics::Get().TrackFtueCompleted(1);
}
