#include "board/TileSelection.h"

#include <cmath>
#include <cstdlib>

#include "board/TilePuzzleController.h"

namespace {

constexpr float shortestDrag = 20;  // pixels

}  // namespace

void TileSelection::Press(GridVector cell, Vec2 touch) {
    const PlaceHolder* holder = level.grid.GetTilePlaceHolder(cell);
    if (!level.player.IsAwaited() || !holder || !holder->tile || holder->isChained || holder->tile->IsLetter()) return;
    if (selected == cell) {
        Clear();
        return;
    }
    if (selected) {
        const GridVector direction{cell.x - selected->x, cell.y - selected->y};
        if (std::abs(direction.x) + std::abs(direction.y) == 1) {
            SwapTowards(direction);
            return;
        }
    }
    selected = cell;
    touchPos = touch;
}

void TileSelection::Drag(Vec2 touch) {
    if (!selected) return;
    if (const auto direction = DirectionOf(touch - touchPos)) SwapTowards(*direction);
}

std::optional<GridVector> TileSelection::DirectionOf(Vec2 drag) {
    if (drag.Length() < shortestDrag) return std::nullopt;
    if (std::abs(drag.x) > std::abs(drag.y)) return GridVector{drag.x < 0 ? -1 : 1, 0};
    return GridVector{0, drag.y < 0 ? -1 : 1};
}

// A swap that the board refuses leaves the tile chosen.
void TileSelection::SwapTowards(GridVector direction) {
    if (level.player.Swap(*selected, direction) != SwapResult::Unknown) Clear();
}
