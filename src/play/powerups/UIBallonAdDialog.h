// What the balloon carries, for a video.
#pragma once

#include "play/powerups/ItemDialog.h"

class InGameAdPlacementManager;

class UIBallonAdDialog : public ItemDialog {
  public:
    void Init(VorlandexInventoryItem item, InGameAdPlacementManager& newBalloons);
    void OnClickWatch();
    void OnClickCancel();
    static void Describe(Class<UIBallonAdDialog>& c);

  private:
    // Both click handlers test it before use, so the dialog still closes if the manager has gone
    // or was never set.
    Handle<InGameAdPlacementManager> balloons;
};
