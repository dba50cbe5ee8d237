// Lets a balloon with a power-up float by while a level is played, and gives the power-up for a video. The remote group
// "InLevelAdPlacement" says from which level on, how many levels lie between, at which moves, and with what.
#pragma once

#include <vector>

#include "play/videos/InGameAdBalloon.h"

class Notification;

class InGameAdPlacementManager : public Component {
  public:
    void showBalloonDialog();  // the balloon was tapped
    void ShowVideoAD();
    void CancelVideoAD();

    int movesLeftTrigger() const;  // at which the next balloon comes; below 0: none

    void OnCreate() override;
    void OnDestroy() override;
    static void Describe(Class<InGameAdPlacementManager>&) {}

  private:
    void OnGameStart();
    void OnMovesUpdated(const Notification& note);
    void OnGamePause();
    void OnGameResume();
    void OnLevelFinished();

    void ShowBalloon();
    Routine ShowAgainSoon();
    void EndOffer(bool hasPaid);
    void Report(const char* action) const;

    std::vector<float> movesThreshold;  // shares of the level's moves, largest first
    std::size_t nextThreshold = 0;
    bool isValidLevel = false;  // open for balloons
    bool isOffering = false;    // the game stands still for it
    VorlandexInventoryItem assignedPowerup = VorlandexInventoryItem::joker;
    Handle<InGameAdBalloon> balloon;
};
