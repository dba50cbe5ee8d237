// Prizes side by side in reading order, in the middle of their place. More than fit stand closer and smaller.
#pragma once

#include <span>
#include <vector>

#include "play/chests/ChestPrize.h"

class PrizeRow : public Component {
  public:
    void Show(std::span<const ChestPrizeData> shown);

    static void Describe(Class<PrizeRow>& c);

  private:
    std::vector<Handle<ChestPrize>> prizes;
    float distance = 122;  // from one to the next
    float width = 488;
};
