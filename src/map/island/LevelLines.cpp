/*
 * Reads heights off a grid and traces closed lines of equal height through it. HeightAt blends the
 * four corners around a place. At first links, cell by cell, the side where a line enters to the
 * side where it leaves, and then follows these links from cell to cell until they close.
 */
#include "map/island/LevelLines.h"

#include <array>
#include <utility>

float LevelLines::HeightAt(Vec2 place) const {
    const Vec2 cell = (place - corner) / step;
    // The last column is held back by one so that its right neighbour exists. A place 100 to the
    // right of the corner is at 2.5 cells: column 2, and halfway across.
    const int column = std::clamp(static_cast<int>(cell.x), 0, width - 2);
    const int row = std::clamp(static_cast<int>(cell.y), 0, height - 2);
    const auto at = [&](int x, int y) { return heights[static_cast<std::size_t>(y * width + x)]; };
    const float across = cell.x - static_cast<float>(column);
    return Lerp(Lerp(at(column, row), at(column + 1, row), across),
                Lerp(at(column, row + 1), at(column + 1, row + 1), across), cell.y - static_cast<float>(row));
}

// Each side of a cell where the ground falls below the level leads to the next one where it rises again.
std::vector<std::vector<Vec2>> LevelLines::At(float level) const {
    const auto isLow = [&](int i) { return heights[static_cast<std::size_t>(i)] < level; };
    // A side belongs to its lower or left end: first those that lead right, then those that lead up.
    const int places = width * height;
    std::vector<int> nextSide(static_cast<std::size_t>(2 * places), -1);
    for (int row = 0; row + 1 < height; ++row) {
        for (int column = 0; column + 1 < width; ++column) {
            const int i = row * width + column;
            // Corners and sides go round the cell the same way, so side k lies between corners k
            // and k + 1. The neighbouring cell passes a shared side in the opposite direction, so
            // the exit of one cell is the entry of the next.
            const std::array corners{i, i + 1, i + width + 1, i + width};
            const std::array sides{i, places + i + 1, i + width, places + i};
            const auto isLowAt = [&](std::size_t k) { return isLow(corners[k % 4]); };
            for (std::size_t from = 0; from < 4; ++from) {
                if (!isLowAt(from) || isLowAt(from + 1)) continue;
                // It stops at the latest on the low corner it set out from. With two low corners
                // opposite each other the cell gets two separate links, one for each.
                std::size_t to = from + 1;
                while (!isLowAt(to + 1)) ++to;
                nextSide[static_cast<std::size_t>(sides[from])] = sides[to % 4];
            }
        }
    }

    const auto crossing = [&](int side) {
        const int from = side % places;
        const int to = from + (side < places ? 1 : width);
        const float low = heights[static_cast<std::size_t>(from)], high = heights[static_cast<std::size_t>(to)];
        // The two heights lie on different sides of the level, so the divisor is not zero. Heights
        // 2 and 6 with the level 3 give a quarter of the way.
        return Lerp(PlaceOf(from), PlaceOf(to), (level - low) / (high - low));
    };
    std::vector<std::vector<Vec2>> lines;
    for (int start = 0; start < 2 * places; ++start) {
        if (nextSide[static_cast<std::size_t>(start)] < 0) continue;
        std::vector<Vec2>& line = lines.emplace_back();
        for (int side = start; side >= 0;) {
            line.push_back(crossing(side));
            // Taking the link out as it is followed keeps a line from being collected again from
            // another start, and ends the walk once it is back at its first side.
            side = std::exchange(nextSide[static_cast<std::size_t>(side)], -1);
        }
        line.pop_back();  // it ends where it began
    }
    return lines;
}
