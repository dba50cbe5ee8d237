// Pauses the level: by a tap, and by itself when the player leaves the game.
#pragma once

#include "engine/input/Button.h"

// Show and Hide both go through Switch, so isUsable changes together with what is visible. The
// other two flags follow notifications and hold back only the pause on leaving the game; a tap
// does not ask them.
class PauseButton : public Component {
  public:
    void OnPauseClickedMsg();

    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    void OnApplicationPause(bool isPaused) override;
    static void Describe(Class<PauseButton>& c);

  private:
    void Show() { Switch(true); }
    void Hide() { Switch(false); }
    void Switch(bool isShown);

    bool isUsable = false;
    bool isShowingBlockingThrobbler = false;
    bool isViewingCoinPacks = false;

    void OnShowThrobbler() { isShowingBlockingThrobbler = true; }
    void OnHideThrobbler() { isShowingBlockingThrobbler = false; }
    void OnOpenedCoinPacks() { isViewingCoinPacks = true; }
    void OnClosedCoinPacks() { isViewingCoinPacks = false; }
};
