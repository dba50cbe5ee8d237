// A letter of the makers, and what lies in its envelope.
#pragma once

#include <string>
#include <vector>

#include "ports/RewardChest.h"

struct MakersLetter {
    std::string text;
    std::vector<ChestPrizeData> gifts;
};
