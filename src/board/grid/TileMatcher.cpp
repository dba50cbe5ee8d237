/*
 * Finds standing matches and possible swaps by shifting the grid's colour bits, and turns bits
 * back into cells only for results. Rows and columns go through the same code: a flag picks the
 * bit set, and At() maps a line and a bit position to a cell. A hint is sought along rows, then
 * columns, then around super bombs, and the first one found is returned. Nothing is kept between
 * calls, so answers follow the grid as it is at that moment.
 */
#include "board/grid/TileMatcher.h"

#include <bit>

namespace {

constexpr int colors = 6;
constexpr GridVector left{-1, 0}, right{1, 0}, up{0, 1}, down{0, -1};

// The bits that belong to runs of three or more.
int32_t RunBits(int32_t line) {
    // A start is a bit whose next two are also set. For 0b111100 the starts are bits 2 and 3, and
    // spreading them by one and two gives back bits 2 to 5; 0b11011 has no start and gives 0.
    const int32_t starts = line & (line >> 1) & (line >> 2);
    return starts | (starts << 1) | (starts << 2);
}

// Lines count from 1 because of the guard line at 0, positions from 0.
GridVector At(int line, int position, bool isColumn) {
    return isColumn ? GridVector{line - 1, position} : GridVector{position, line - 1};
}

}  // namespace

void TileMatcher::GetMatches(std::vector<Match>& matches) const {
    matches.clear();
    for (bool isColumn : {false, true}) {
        const ColorBits& bits = isColumn ? grid.ColBits() : grid.RowBits();
        for (int color = 0; color < colors; ++color) {
            for (int line = 1; line <= PuzzleGrid::rows; ++line) {
                int32_t run = RunBits(bits[color][line]);
                if (!run) continue;
                Match& match = matches.emplace_back();
                match.color = static_cast<TileColor>(color);
                // Each pass clears the lowest set bit, so cells are listed from left to right or
                // from bottom to top.
                for (; run; run &= run - 1) {
                    match.cells[match.length++] =
                        &grid.GetPlaceHolder(At(line, std::countr_zero(static_cast<uint32_t>(run)), isColumn));
                }
            }
        }
    }
}

bool TileMatcher::HasMatches() const {
    for (const ColorBits* bits : {&grid.RowBits(), &grid.ColBits()}) {
        for (int color = 0; color < colors; ++color) {
            for (int32_t line : (*bits)[color]) {
                if (RunBits(line)) return true;
            }
        }
    }
    return false;
}

std::optional<TileHintInfo> TileMatcher::GetHint() const {
    if (auto hint = FindHint(grid.RowBits(), false)) return hint;
    if (auto hint = FindHint(grid.ColBits(), true)) return hint;
    return FindSuperBombHint();
}

std::optional<TileHintInfo> TileMatcher::FindHint(const ColorBits& bits, bool isColumn) const {
    const GridVector back = isColumn ? down : left, forth = isColumn ? up : right;
    const GridVector fromPrevious = isColumn ? right : up, fromNext = isColumn ? left : down;

    for (int color = 0; color < colors; ++color) {
        for (int j = 1; j <= PuzzleGrid::rows; ++j) {
            const int32_t line = bits[color][j], previous = bits[color][j - 1], next = bits[color][j + 1];
            const int32_t empty = bits[static_cast<int>(TileColor::Unset)][j];
            // Marks the far tile of each pair: tiles at 1 and 2 give bit 2, so fill holds 0 and 3.
            // The gap at 2 between tiles at 1 and 3 also counts.
            const int32_t pairs = line & (line << 1);
            // Where one more tile of the colour completes three: before a pair, after one, or between two tiles.
            const int32_t fill = (pairs >> 2) | (pairs << 1) | (((line << 2) & line) >> 1);

            struct Pattern {
                int32_t movers;
                int line;
                GridVector direction;
            };
            // The first two movers lie in the line itself, one gap away from a pair: with tiles at
            // 1, 2 and 4, the tile at 4 moves back to 3; with 0, 2 and 3, the tile at 0 moves
            // forth to 1. The other two step in from a neighbouring line, and the guard lines
            // spare the edges a check. An empty target is masked out each time, as a swap needs a
            // tile there.
            const Pattern patterns[] = {{(pairs << 2) & line & ~(empty << 1), j, back},
                                        {(pairs >> 3) & line & (~empty >> 1), j, forth},
                                        {previous & fill & ~empty, j - 1, fromPrevious},
                                        {next & fill & ~empty, j + 1, fromNext}};
            for (const Pattern& pattern : patterns) {
                for (int32_t movers = pattern.movers; movers; movers &= movers - 1) {
                    const int position = std::countr_zero(static_cast<uint32_t>(movers));
                    const GridVector mover = At(pattern.line, position, isColumn);
                    const PlaceHolder* from = grid.GetTilePlaceHolder(mover);
                    const PlaceHolder* to = grid.GetTilePlaceHolder(mover + pattern.direction);
                    // The masks know nothing of chains, so a mover that fails here only passes the
                    // turn to the next one.
                    if (from && to && !from->isChained && !to->isChained) return TileHintInfo{mover, pattern.direction};
                }
            }
        }
    }
    return std::nullopt;
}

// A super bomb needs no run of three: one neighbour that it can remove is enough for a hint.
std::optional<TileHintInfo> TileMatcher::FindSuperBombHint() const {
    for (const PlaceHolder& cell : grid.Board()) {
        if (!cell.tile || cell.tile->tileMode != TileMode::SuperBomb) continue;
        for (GridVector direction : {left, up, right, down}) {
            if (IsRemovableByGem(cell.gridCoord + direction)) return TileHintInfo{cell.gridCoord, direction};
        }
    }
    return std::nullopt;
}

bool TileMatcher::IsRemovableByGem(GridVector v) const {
    const PlaceHolder* cell = grid.GetTilePlaceHolder(v);
    return cell && cell->tile && !cell->tile->IsCage() && cell->holderType == PlaceHolderType::InteractableTile;
}
