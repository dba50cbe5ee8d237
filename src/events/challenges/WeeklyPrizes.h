// What the weekly chest may hold: a touch on the chest shows and hides it.
#pragma once

#include <span>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "ports/RewardChest.h"

class WeeklyPrizes : public Component {
  public:
    // The most coins, then everything else.
    static std::vector<ChestPrizeData> Choices(std::span<const ChestLoot> loot);

    void Toggle(std::span<const ChestLoot> loot);

    void OnEnable() override;
    static void Describe(Class<WeeklyPrizes>& c);

  private:
    Handle<Sprite> bubble;
    Handle<Object> title;
    std::vector<Handle<Sprite>> powerupSprites;
    std::vector<Handle<Label>> prizes;
};
