// The older way to show what was drawn: a reel of prizes spins past and comes to rest on it. The screen that has one is
// the template GUI_OpenChestDialog.
#pragma once

#include <array>
#include <vector>

#include "play/chests/ChestPrize.h"

class ChestPrizesScrollAnimation : public Component {
  public:
    Routine Spin(ChestType type, ChestPrizeData drawn);

    void OnDisable() override;
    static void Describe(Class<ChestPrizesScrollAnimation>& c);

    float autoScrollVelocity = 4400;  // units a second
    float maxYDisplacement = 200;     // how far a prize sinks two places from the middle
    float maxChestPrizeAngle = 15;    // and how far it leans there
    float distance = 260;             // from one to the next

  private:
    static constexpr int slotCount = 20;

    void ShowPlace(float place);

    std::vector<Handle<ChestPrize>> prizes;  // four: two neighbours, the middle, and the next
    std::array<ChestPrizeData, slotCount> slots;
    std::vector<int> shownSlots;
};
