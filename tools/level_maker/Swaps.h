// What the swaps on a board are worth to somebody who plays for the objectives.
#pragma once

#include <vector>

#include "levels/GridVector.h"

class WrittenGame;

struct SwapChoice {
    GridVector from;
    GridVector direction;
    double gain = 0;
};

inline constexpr double gainOfHelp = 3;  // to a caged creature

// All that make a match or a special effect.
std::vector<SwapChoice> FindSwaps(const WrittenGame& written);

bool HasCage(const WrittenGame& written);
