// What comes of a swap spreads outwards from its two tiles.
#pragma once

#include <algorithm>
#include <cstdlib>
#include <optional>

#include "board/grid/PlaceHolder.h"
#include "board/grid/Tile.h"

class SwapWave {
  public:
    static constexpr float secondsForEach = 2 / 60.0f;  // step

    void Begin(const Tile& a, const Tile& b) { origins = {a.currentHolder->gridCoord, b.currentHolder->gridCoord}; }
    void End() { origins.reset(); }  // what matches now does so by itself, all at once

    int StepsTo(GridVector cell) const {
        constexpr int most = 2;
        if (!origins) return 0;
        const auto stepsFrom = [cell](GridVector origin) {
            return std::abs(cell.x - origin.x) + std::abs(cell.y - origin.y);
        };
        return std::min({stepsFrom(origins->first), stepsFrom(origins->second), most});
    }

  private:
    std::optional<std::pair<GridVector, GridVector>> origins;
};
