/*
 * Keeps a selected cell, which outlives the touch, apart from the held one, which Release drops. A
 * press tries a swap with the selection first and else takes hold of its own cell. A long enough
 * drag then swaps the held cell.
 */
#include "board/TileSelection.h"

#include <cmath>

#include "board/TilePuzzleController.h"

namespace {

constexpr float shortestDrag = 20;  // pixels

}  // namespace

void TileSelection::Press(GridVector cell, Vec2 touch) {
    Release();
    const PlaceHolder* holder = level.grid.GetTilePlaceHolder(cell);
    if (!level.player.IsAwaited() || !holder || !holder->tile || holder->isChained) return;
    if (holder->tile->IsLetter() || !holder->tile->isEnabled) return;
    // Any offset is passed on; when the board answers Unknown, this press goes on to choose the
    // new cell instead.
    if (selected && Swap(*selected, {cell.x - selected->x, cell.y - selected->y})) return;
    held = cell;
    touchPos = touch;
    selected = selected == cell ? std::nullopt : held;
}

void TileSelection::Drag(Vec2 touch) {
    if (!held) return;
    if (const auto direction = DirectionOf(touch - touchPos)) Swap(*held, *direction);
}

std::optional<GridVector> TileSelection::DirectionOf(Vec2 drag) {
    if (drag.Length() < shortestDrag) return std::nullopt;
    if (std::abs(drag.x) > std::abs(drag.y)) return GridVector{drag.x < 0 ? -1 : 1, 0};
    return GridVector{0, drag.y < 0 ? -1 : 1};
}

// One that the board refuses changes nothing.
bool TileSelection::Swap(GridVector cell, GridVector direction) {
    if (level.player.Swap(cell, direction) == SwapResult::Unknown) return false;
    Clear();
    return true;
}
