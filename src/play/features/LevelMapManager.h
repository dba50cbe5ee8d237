// The edges of a level: from the chosen node to the player's first move, and from the closed door to the results.
#pragma once

#include "core/SingleInstance.h"

class LevelView;
class Notification;

class LevelMapManager : public SingleInstance<LevelMapManager> {
  public:
    bool calledFromMap = false;  // the level was chosen there; until its play starts

    // The results of the last level, unless they are open already. Who celebrates a freed creature shows them after.
    void ShowResults();
    // Of the chosen level.
    void ShowLevelInfo();

    void OnBegin() override;

  private:
    void OnSelectedMapNode(const Notification& note);
    void OnPlayLevelButtonClicked();
    void OnGameStart();
    void OnKillLevel();
    void OnBoardDoorClosed();
    void OnMapLoaded();
    void OnPlayerStartedPlaying() { calledFromMap = false; }

    Routine ShowLevelInfoWhenFree();
    Routine StartSequence();
    Routine ShowStreakGifts(const LevelView& view);
    void ShowReminder(const LevelView& view);

    RoutineId startSequence{};
    Handle<Object> reminder;
    Handle<Object> streakBadge;
};
