// The dialog before a level offers what it can begin with: a card for each boost, and above them what wins in a row
// bring.
#pragma once

#include <vector>

#include "play/dialogs/StreakGifts.h"
#include "play/powerups/ElementPowerupSelector.h"

struct LevelTemplate;

class StartBoosts : public Component {
  public:
    std::vector<Handle<ElementPowerupSelector>> powerups;
    Handle<StreakGifts> streakGifts;

    void Show(int levelNumber, const LevelTemplate& level);  // none is chosen
    void Choose(VorlandexInventoryItem boost);               // before the player's eyes

    static void Describe(Class<StartBoosts>& c);
};
