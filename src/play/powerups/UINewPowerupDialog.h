// Gives the first of a power-up that a level wants to teach.
#pragma once

#include "play/powerups/ItemDialog.h"

class UINewPowerupDialog : public ItemDialog {
  public:
    static constexpr int FREE_COUNT = 3;

    static bool AlreadyClaimed(VorlandexInventoryItem item);
    static bool Give(VorlandexInventoryItem item);  // once

    void Init(VorlandexInventoryItem item);
    void onClickClaim();
    static void Describe(Class<UINewPowerupDialog>& c);

  private:
    int Missing() const;
};
