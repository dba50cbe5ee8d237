/*
 * Works out which shapes make up the board's plate, then paints them. Lay turns the grid into
 * lists of runs, gaps, nooks and joints, and Draw paints from those lists through a prepared
 * picture, so a change in the grid needs another call of Lay. Overlapping plates along rows and
 * columns form the outline, and small corner pieces round the places where it turns inwards.
 */
#include "play/board/BoardPanel.h"

#include <algorithm>
#include <array>

#include "play/board/BoardLayout.h"

REGISTER(BoardPanel);

// Each a little smaller than the one below it, with the corners around the same middle.
const BoardPanel::Coat BoardPanel::coats[] = {
    {"boardPlate", 18, 20, 9, Color::FromHex(0x1b1347), Color::FromHex(0x1b1347)},
    {"boardPlate", 18, 20, 0, Color::FromHex(0x7a66d6), Color::FromHex(0x7a66d6)},
    {"boardPlateInner", 13, 25, 0, Color::FromHex(0x43359a), Color::FromHex(0x271f63)},
};

void BoardPanel::Lay(const PuzzleGrid* grid) {
    picture.Forget();
    cells.clear();
    gaps.clear();
    runs.clear();
    nooks.clear();
    joints.clear();
    covered.clear();
    // The lists stay empty then, and empty runs make Draw return at once.
    if (!grid) return;
    const auto isLaid = [grid](int x, int y) {
        return PuzzleGrid::IsOnBoard({x, y}) && grid->GetPlaceHolder({x, y}).HoldsTiles();
    };
    const auto isWithin = [&](GridVector gap) {
        return std::ranges::all_of(std::array<GridVector, 4>{{{1, 0}, {-1, 0}, {0, 1}, {0, -1}}}, [&](GridVector step) {
            // Walks over empty cells until it meets a laid one or leaves the board. One open way
            // makes the gap part of the outside.
            GridVector next = gap + step;
            while (PuzzleGrid::IsOnBoard(next) && !isLaid(next.x, next.y)) next = next + step;
            return PuzzleGrid::IsOnBoard(next);
        });
    };
    const auto addRuns = [&](GridVector step) {
        for (const PlaceHolder& cell : grid->Board()) {
            GridVector end = cell.gridCoord;
            // A run starts where nothing is laid before it: cells 2 to 5 of a row give one
            // rectangle, not four.
            if (!isLaid(end.x, end.y) || isLaid(end.x - step.x, end.y - step.y)) continue;
            while (isLaid(end.x + step.x, end.y + step.y)) end = end + step;
            const Vec2 half{BoardLayout::cellSize / 2, BoardLayout::cellSize / 2};
            runs.push_back({BoardLayout::PlaceOf(cell.gridCoord) - half, BoardLayout::PlaceOf(end) + half});
        }
    };
    addRuns({1, 0});
    // Must come before the columns are added, as Cover joins rows.
    for (const Rect& row : runs) Cover(row);
    addRuns({0, 1});
    for (const PlaceHolder& cell : grid->Board()) {
        const auto [x, y] = cell.gridCoord;
        if (isLaid(x, y)) {
            cells.push_back(cell.gridCoord);
            continue;
        }
        if (isWithin(cell.gridCoord)) gaps.push_back(cell.gridCoord);
        for (const int right : {-1, 1}) {
            for (const int up : {-1, 1}) {
                // Two laid neighbours at a right angle make this corner an inward turn. The nook
                // points back into the empty cell.
                if (!isLaid(x + right, y) || !isLaid(x, y + up)) continue;
                const Vec2 out{static_cast<float>(right), static_cast<float>(up)};
                const Vec2 corner = BoardLayout::PlaceOf({x, y}) + out * (BoardLayout::cellSize / 2);
                nooks.push_back({corner, out * -1});
                if (!isLaid(x + right, y + up)) joints.push_back(corner);
            }
        }
    }
}

void BoardPanel::Cover(const Rect& row) {
    for (Rect& area : covered) {
        // Edges are compared exactly, and an area grows upwards: two equal rows and then a shorter
        // one become two areas.
        const bool goesOn = area.min.x == row.min.x && area.max.x == row.max.x && area.max.y == row.min.y;
        if (goesOn) {
            area.max.y = row.max.y;
            return;
        }
    }
    covered.push_back(row);
}

void BoardPanel::Draw(Batcher& batcher) {
    if (runs.empty()) return;
    for (const Rect& area : covered) batcher.Cover(area);
    // Coats and cells cover one another: laid anew in each frame, they would paint the board seven times.
    constexpr float reach = BoardLayout::halfBoard + 30;
    // The lowest coat reaches 18 beyond the cells and sinks by 9, 27 in all, which fits the margin
    // of 30.
    picture.Draw(batcher, {{-reach, -reach}, {reach, reach}}, [this](Batcher& prepared) {
        Painter painter(prepared);
        ShadeGaps(painter);
        for (const Coat& coat : coats) LayCoat(painter, coat);
        LayCells(painter);
    });
}

void BoardPanel::LayCoat(Painter& painter, const Coat& coat) {
    const auto shade = [&coat](float height) {
        // Measured over the whole board, not over one run, so that runs have the same colour where
        // they cross.
        return Lerp(coat.bottom, coat.top, (height + BoardLayout::halfBoard) / (2 * BoardLayout::halfBoard));
    };
    const Vec2 reach{coat.reach, coat.reach};
    plate.image = coat.plate;
    plate.mode = SpriteMode::Sliced;
    for (const Rect& run : runs) {
        plate.size = run.Size() + reach * 2;
        plate.SetGradient(shade(run.max.y), shade(run.min.y));
        painter.Draw(plate, Affine::Make(run.Center() - Vec2{0, coat.sink}, 0, {1, 1}));
    }
    fillet.image = "boardFillet";
    fillet.size = {coat.radius, coat.radius};
    fillet.pivot = {0, 1};
    for (const Nook& nook : nooks) {
        // One unit short of the plate's edge, 17 for a reach of 18, so that the fillet overlaps
        // the plates and no seam shows.
        const Vec2 corner = nook.place + nook.direction * (coat.reach - 1) - Vec2{0, coat.sink};
        painter.Draw(fillet, Affine::Make(corner, 0, {nook.direction.x, -nook.direction.y}), shade(corner.y));
    }
    constexpr float joint = 34;
    plain.size = {joint, joint};
    for (const Vec2 place : joints) painter.Draw(plain, Affine::Make(place, 0, {1, 1}), shade(place.y));
}

// A bright sky in there would look like one more tile.
void BoardPanel::ShadeGaps(Painter& painter) {
    plain.size = {BoardLayout::cellSize, BoardLayout::cellSize};
    constexpr float depth = 0.9f;
    const Color night = Color::FromHex(0x1b1347, depth);
    for (const GridVector gap : gaps) painter.Draw(plain, Affine::Make(BoardLayout::PlaceOf(gap), 0, {1, 1}), night);
}

void BoardPanel::LayCells(Painter& painter) {
    static const Image light("boardCell"), dark("boardCellDark");
    for (const GridVector cell : cells) {
        hollow.image = (cell.x + cell.y) % 2 ? light : dark;
        painter.Draw(hollow, Affine::Make(BoardLayout::PlaceOf(cell), 0, {1, 1}));
    }
}
