// The edges of a level: from the chosen node to the player's first move, and from the closed door to the results.
#pragma once

#include "core/SingleInstance.h"
#include "core/messages/Notification.h"

class LevelView;

class LevelMapManager : public SingleInstance<LevelMapManager> {
  public:
    bool movesToNextLevel = false;  // the map goes on to the next level by itself
    bool calledFromMap = false;     // the level was chosen there; until its play starts

    void OnBegin() override;

  private:
    void OnSelectedMapNode(const Notification& note);
    void OnPlayLevelButtonClicked();
    void OnGameStart();
    void OnKillLevel();
    void OnBoardDoorClosed();

    Routine ShowLevelInfo(int levelNumber);
    Routine StartSequence();
    void ShowReminder(const LevelView& view);

    RoutineId startSequence{};
    Handle<Object> reminder;
};
