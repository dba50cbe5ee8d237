// Hands over the gift of the day where it is no chest.
#pragma once

#include "play/powerups/ItemDialog.h"
#include "player/inventory/Owed.h"

class RewardInfoDialog : public ItemDialog {
  public:
    void Show(const Debt& gift);
    void CloseScreen() override;  // pays, in whatever way it is closed
    static void Describe(Class<RewardInfoDialog>& c);

  private:
    std::string debt;
};
