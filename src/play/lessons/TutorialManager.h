// Whether the running level teaches something, and what has been taught before. The steps themselves belong to the
// level (board/RunningTutorial.h); what the player does beside the board reaches them from here.
#pragma once

#include <string>

#include "core/SingleInstance.h"
#include "levels/LevelTutorial.h"

class Notification;

class TutorialManager : public SingleInstance<TutorialManager> {
  public:
    // For good, by a lesson or a hint (play/hints/).
    static constexpr const char* letterTimeSeenKey = "HasAlreadySeenHelpForTimedLetters";

    // None once it is over, in a level without one, and in the endless mode.
    static const LevelTutorial* GetTutorialForCurrentLevel();
    static bool IsLevelWithTutorial() { return GetTutorialForCurrentLevel() != nullptr; }
    static bool IsInTutorial();  // not while a step lets the player do anything
    static const TutorialStep* CurrentStep();
    // Of the two, only what the tutorial asks for right now can be used.
    static bool CanUse(VorlandexInventoryItem item);
    static bool IsLent(VorlandexInventoryItem item);  // to who has none

    static bool ShouldShowSkipButton();  // the player has seen this one before
    static void FinishTutorial();

    void OnBegin() override;

  private:
    void OnShowStep(const Notification& note);
    void OnAwaited(const Notification& note);  // what a step may wait for
    void OnFinished();
    static void TrackMilestone(std::size_t stepIndex);

    bool isSkipping = false;
};
