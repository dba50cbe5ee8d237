// Where things lie on the board's picture: in units of a screen 1080 wide, from the middle of the board.
#pragma once

#include <algorithm>
#include <cmath>
#include <optional>

#include "board/grid/PuzzleGrid.h"

namespace BoardLayout {

inline constexpr float cellSize = 122;
inline constexpr float halfBoard = cellSize * PuzzleGrid::columns / 2;

constexpr Vec2 PlaceOf(GridVector cell) {
    return {cellSize * static_cast<float>(cell.x) + cellSize / 2 - halfBoard,
            cellSize * static_cast<float>(cell.y) + cellSize / 2 - halfBoard};
}

// In arrays that hold something for each cell.
constexpr std::size_t IndexOf(GridVector cell) {
    return static_cast<std::size_t>(cell.x + cell.y * PuzzleGrid::columns);
}

// The rules measure in units of their own, from the middle of the lowest row.
inline Vec2 FromRules(Vec2 place) {
    const float scale = cellSize / PuzzleGrid::tileWidth;
    return {place.x * scale, place.y * scale + cellSize / 2 - halfBoard};
}

// With cells for tiles.
struct Extent {
    GridVector lowest{PuzzleGrid::columns, PuzzleGrid::rows};
    GridVector highest{-1, -1};
};

inline Extent ExtentOf(const PuzzleGrid& grid) {
    Extent extent;
    for (const PlaceHolder& cell : grid.Board()) {
        if (!cell.HoldsTiles()) continue;
        const auto [x, y] = cell.gridCoord;
        extent.lowest = {std::min(extent.lowest.x, x), std::min(extent.lowest.y, y)};
        extent.highest = {std::max(extent.highest.x, x), std::max(extent.highest.y, y)};
    }
    return extent;
}

// Every board hangs in the middle, right below the head: what lies behind it has its room in one piece.
inline Vec2 ShiftOf(const PuzzleGrid& grid) {
    const auto [lowest, highest] = ExtentOf(grid);
    if (highest.y < 0) return {};
    return {cellSize / 2 * static_cast<float>(PuzzleGrid::columns - 1 - lowest.x - highest.x),
            cellSize * static_cast<float>(PuzzleGrid::rows - 1 - highest.y)};
}

inline std::optional<GridVector> CellAt(Vec2 place) {
    const GridVector cell{static_cast<int>(std::floor((place.x + halfBoard) / cellSize)),
                          static_cast<int>(std::floor((place.y + halfBoard) / cellSize))};
    if (!PuzzleGrid::IsOnBoard(cell)) return std::nullopt;
    return cell;
}

}  // namespace BoardLayout
