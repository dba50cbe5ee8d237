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
struct Rows {
    int lowest = PuzzleGrid::rows;
    int highest = -1;
};

inline Rows RowsOf(const PuzzleGrid& grid) {
    Rows rows;
    for (const PlaceHolder& cell : grid.Board()) {
        if (!cell.HoldsTiles()) continue;
        rows.lowest = std::min(rows.lowest, cell.gridCoord.y);
        rows.highest = std::max(rows.highest, cell.gridCoord.y);
    }
    return rows;
}

// Every board hangs right below the head: what lies behind it has its room in one piece.
inline float LiftOf(const PuzzleGrid& grid) {
    const int highest = RowsOf(grid).highest;
    return highest < 0 ? 0 : cellSize * static_cast<float>(PuzzleGrid::rows - 1 - highest);
}

inline std::optional<GridVector> CellAt(Vec2 place) {
    const GridVector cell{static_cast<int>(std::floor((place.x + halfBoard) / cellSize)),
                          static_cast<int>(std::floor((place.y + halfBoard) / cellSize))};
    if (!PuzzleGrid::IsOnBoard(cell)) return std::nullopt;
    return cell;
}

}  // namespace BoardLayout
