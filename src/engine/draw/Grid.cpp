/*
 * Gives each child that counts a cell by its index among them, counting rows downwards from the
 * object. This runs again on every late update, so children that come, go or change order need no
 * notice.
 */
#include "engine/draw/Grid.h"

#include <algorithm>

namespace {

bool Counts(const Object& child) { return child.IsActiveSelf() && !child.IsDestroyed(); }

}  // namespace

int Grid::ChildCount() const {
    return static_cast<int>(
        std::ranges::count_if(Host().Children(), [](const Object* child) { return Counts(*child); }));
}

int Grid::RowCount() const {
    const int count = ChildCount();
    // Rounds up: 7 children in 3 columns make (7 + 2) / 3 = 3 rows. Without columns there is one
    // row, or none if there are no children.
    return columns > 0 ? (count + columns - 1) / columns : std::min(count, 1);
}

Vec2 Grid::Size() const {
    const int perRow = columns > 0 ? std::min(columns, ChildCount()) : ChildCount();
    return {cell.x * static_cast<float>(perRow), cell.y * static_cast<float>(RowCount())};
}

void Grid::Arrange() {
    const int count = ChildCount();
    // Zero only if no child counts, and then the loop never gets to the division.
    const int perRow = columns > 0 ? columns : count;
    int index = 0;
    for (Object* child : Host().Children()) {
        if (!Counts(*child)) continue;
        const int row = index / perRow;
        const int inThisRow = std::min(perRow, count - row * perRow);
        float x = static_cast<float>(index % perRow) * cell.x;
        // Uses the number in this very row, so a shorter last row is centred too: with cells 100
        // wide, three children stand at -100, 0 and 100, a single one at 0.
        if (isCentered) x -= static_cast<float>(inThisRow - 1) * cell.x / 2;
        const Vec2 position{isRightToLeft ? -x : x, -static_cast<float>(row) * cell.y};
        // Leaves a child that is in place alone, as this runs every frame.
        if (child->Position() != position) child->SetPosition(position);
        ++index;
    }
}

void Grid::Describe(Class<Grid>& c) {
    c.Field("cell", &Grid::cell);
    c.Field("columns", &Grid::columns);
    c.Field("rightToLeft", &Grid::isRightToLeft);
    c.Field("centered", &Grid::isCentered);
}

static const Registered<Grid> registered("Grid");
