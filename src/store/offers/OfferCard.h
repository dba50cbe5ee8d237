// A card with one thing that an offer holds.
#pragma once

#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/text/Label.h"
#include "ports/RewardChest.h"

class OfferCard : public Component {
  public:
    // A row of cards below `row`, in reading order, which drop in one after the other. They share its width.
    static std::vector<Handle<OfferCard>> Deal(Object& row, const std::vector<ChestPrizeData>& contents);

    void HopOut(float delay);  // it is the player's now

    static void Describe(Class<OfferCard>& c);

  private:
    void Show(const ChestPrizeData& prize, float width);
    void Land(float delay);

    Handle<Sprite> icon;
    Handle<Label> amount;
};
