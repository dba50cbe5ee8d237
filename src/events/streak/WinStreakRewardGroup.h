// One step of the streak as a card: its flames, and what it brings. It is as wide as that needs.
#pragma once

#include <span>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "events/streak/WinStreakData.h"

class WinStreakRewardGroup : public Component {
  public:
    enum class Look { Past, Now, Next, Later };

    // Returns its width.
    float Init(int tier, Look look, std::span<const WinStreakPowerUp> items);
    static void Describe(Class<WinStreakRewardGroup>& c);

  private:
    Handle<Sprite> card;
    std::vector<Handle<Sprite>> flames;
    std::vector<Handle<Sprite>> Rewards;
    std::vector<Handle<Label>> Text;
    Handle<Object> nowTag;
    Handle<Object> nextTag;
};
