/*
 * Keeps for each board cell the age of its shake, the age of its drop and perhaps a flight off the
 * board, and draws its crate or ice from them. Hit, Drop and ThrowOff begin a motion, Advance
 * carries all of them on, and PlaceOf and Draw read the outcome. A flight ends only with Lay,
 * which clears every cell.
 */
#include "play/board/BlockersView.h"

#include <algorithm>
#include <cmath>

#include "board/grid/PuzzleGrid.h"
#include "core/tween/Easing.h"
#include "play/board/BoardLayout.h"

void BlockersView::Hit(const PlaceHolder& cell) { states[BoardLayout::IndexOf(cell.gridCoord)].hitAge = 0; }
void BlockersView::Drop(const PlaceHolder& cell) { states[BoardLayout::IndexOf(cell.gridCoord)].dropAge = 0; }

void BlockersView::ThrowOff(const PuzzleGrid& grid) {
    for (const PlaceHolder& cell : grid.Board()) {
        if (cell.tiersLeft <= 0) continue;
        states[BoardLayout::IndexOf(cell.gridCoord)].flight.emplace(BoardLayout::PlaceOf(cell.gridCoord)).ThrowOff();
    }
}

void BlockersView::Advance(float seconds) {
    for (State& state : states) {
        state.hitAge += seconds;
        state.dropAge += seconds;
        if (state.flight) state.flight->Advance(seconds);
    }
}

bool BlockersView::IsThrown(const PlaceHolder& cell) const {
    return states[BoardLayout::IndexOf(cell.gridCoord)].flight.has_value();
}

Vec2 BlockersView::PlaceOf(const PlaceHolder& cell) const {
    const State& state = states[BoardLayout::IndexOf(cell.gridCoord)];
    if (state.flight) return state.flight->Place();
    // The shake fades evenly to nothing in half a second: at 0.1 s it reaches at most 9 * (1 -
    // 0.2) = 7.2 units to either side.
    const float shake = state.hitAge < 0.5f ? std::sin(state.hitAge * 45) * 9 * (1 - state.hitAge * 2) : 0;
    return BoardLayout::PlaceOf(cell.gridCoord) + Vec2{shake, 0};
}

void BlockersView::Draw(Painter& painter, const PlaceHolder& cell, float size, Color light) {
    static const Image crates[] = {"blocker1", "blocker2", "blocker3"}, ice("jellyInIce");
    const State& state = states[BoardLayout::IndexOf(cell.gridCoord)];
    // One to three tiers pick blocker1 to blocker3, and more look like three. Without ice the cell
    // must have a tier left, or the index would be -1.
    picture.image = cell.IsInIce() ? ice : crates[std::min(cell.tiersLeft, 3) - 1];
    // A thrown crate keeps its full size and ignores size and light.
    if (state.flight) return painter.Draw(picture, Affine::Make(PlaceOf(cell), state.flight->Angle(), {1, 1}));
    // The age is capped at 0.4 s, so the starting age of 10 means a crate at rest.
    size *= Eased(Ease::easeOutBounce, 1.6f, 1.0f, std::min(state.dropAge / 0.4f, 1.0f));
    painter.Draw(picture, Affine::Make(PlaceOf(cell), 0, {size, size}), light);
}
