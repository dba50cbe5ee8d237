// A cell of the board: x counts columns from the left, y rows from the bottom.
#pragma once

#include <string>

#include "engine/base/Text.h"

struct GridVector {
    int x = 0;
    int y = 0;

    friend constexpr GridVector operator+(GridVector a, GridVector b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr bool operator==(GridVector a, GridVector b) = default;
    std::string ToString() const { return Text(x, ",", y); }
};
