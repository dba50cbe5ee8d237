/*
 * Holds the cells and tiles of the board and, beside them, a set of row and column bits for each
 * colour. SetTile and UnSetTile keep cell, tile and bits in agreement, so tiles should come and go
 * through them. Removed tiles are used again: ForgetRemovedTiles frees them and NewTile hands them
 * out. UpdatePathWeights opens cells below immovable ones, and PlaceHolder::GetMovementScore turns
 * these weights into the choice of where a tile falls.
 */
#include "board/grid/PuzzleGrid.h"

#include <algorithm>
#include <utility>

#include "levels/Letters.h"

namespace {

constexpr int unsetPlane = static_cast<int>(TileColor::Unset);
constexpr int tiersOfJelly = 2;
constexpr GridVector searchVector[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};

// None where the language has no such letter.
char StartLetter(const LanguageTexts& texts, std::string_view language) {
    // Without an English text there is no start letter in any language.
    if (texts.English().empty() || texts[language].empty()) return '\0';
    const char letter = LowerLetter(texts[language].front());
    return Letters::Of(language).HasLetter(letter) ? letter : '\0';
}

// Tiles that only just appear take part in no match.
bool HasColorBits(const PlaceHolder& cell) { return !cell.IsBuffer() && PuzzleGrid::IsOnBoard(cell.gridCoord); }

void MakeBlocker(PlaceHolder& cell, const LevelTemplate& level, int tierOverride = 0) {
    const bool isIce = level.cellTemplates == CellTemplates::BlockedJelly;
    cell.holderType = PlaceHolderType::Blocker;
    cell.isBlockerPlaceHolder = true;
    // Ice has one tier whatever the level says. Elsewhere an override above 0 wins: 3 beats a
    // level's 2, while 0 leaves the 2.
    cell.tiersLeft = isIce ? 1 : tierOverride > 0 ? tierOverride : level.numOfTiersForBlockers;
    cell.jellyTiers = isIce ? tiersOfJelly : 0;
}

}  // namespace

PuzzleGrid::PuzzleGrid(const LevelTemplate& level, std::string_view language) {
    // All bits set: every position starts without a colour, those past the edges included.
    rowBits[unsetPlane].fill(-1);
    colBits[unsetPlane].fill(-1);
    for (size_t i = 0; i < placeHolders.size(); ++i) {
        PlaceHolder& cell = placeHolders[i];
        cell.gridCoord = {static_cast<int>(i) % columns, static_cast<int>(i) / columns};
        // Cells beyond the template keep their place but stay gaps.
        if (i >= level.placeHolders.size()) continue;

        const PlaceHolderInfo& info = level.placeHolders[i];
        cell.holderType = info.placeHolderType;
        // HoldsTiles reads holderType, so the type has to be set before this.
        cell.isChained = info.isChained && cell.HoldsTiles();
        cell.startAsLetter = StartLetter(info.startAsLetter, language);
        if (cell.holderType == PlaceHolderType::Blocker) MakeBlocker(cell, level, info.blockerTierOverride);
        const bool isTileCell = cell.holderType == PlaceHolderType::InteractableTile;
        if (isTileCell && level.cellTemplates == CellTemplates::Jelly) cell.jellyTiers = tiersOfJelly;
    }
}

// Null both outside the grid and for cells that never hold tiles. A blocker does count as a tile
// cell, even when empty.
const PlaceHolder* PuzzleGrid::GetTilePlaceHolder(GridVector v) const {
    if (!IsValidGridPosition(v)) return nullptr;
    const PlaceHolder& cell = GetPlaceHolder(v);
    return cell.HoldsTiles() ? &cell : nullptr;
}

PlaceHolder* PuzzleGrid::GetTilePlaceHolder(GridVector v) {
    return const_cast<PlaceHolder*>(std::as_const(*this).GetTilePlaceHolder(v));
}

PuzzleGrid::Cells PuzzleGrid::GetRowPlaceHolders(int row) {
    Cells cells;
    // The row is tested here so that one off the board gives an empty list, which lines beside an
    // edge rely on.
    for (int x = 0; x < columns && row >= 0 && row < rows; ++x) {
        if (PlaceHolder* cell = GetTilePlaceHolder({x, row})) cells.push_back(cell);
    }
    return cells;
}

PuzzleGrid::Cells PuzzleGrid::GetColumnPlaceHolders(int column) {
    Cells cells;
    for (int y = 0; y < rows; ++y) {
        if (PlaceHolder* cell = GetTilePlaceHolder({column, y})) cells.push_back(cell);
    }
    return cells;
}

PuzzleGrid::Cells PuzzleGrid::GetShellPlaceHolders(GridVector center, int radius) {
    Cells cells;
    for (int x = center.x - radius; x <= center.x + radius; ++x) {
        for (int y = center.y - radius; y <= center.y + radius; ++y) {
            PlaceHolder* cell = GetTilePlaceHolder({x, y});
            // The test of y leaves out cells above the top row that GetTilePlaceHolder may still
            // give.
            if (cell && y < rows) cells.push_back(cell);
        }
    }
    return cells;
}

void PuzzleGrid::AddAdjacentTiles(std::span<PlaceHolder* const> cells, Cells& neighbours) {
    for (const PlaceHolder* cell : cells) {
        for (GridVector offset : searchVector) {
            const GridVector v = cell->gridCoord + offset;
            if (!IsOnBoard(v)) continue;
            PlaceHolder* neighbour = &GetPlaceHolder(v);
            // Each neighbour is added once, even if several cells touch it or the caller's list
            // already has it, and never one of the given cells.
            if (std::ranges::find(neighbours, neighbour) == neighbours.end() &&
                std::ranges::find(cells, neighbour) == cells.end()) {
                neighbours.push_back(neighbour);
            }
        }
    }
}

Tile& PuzzleGrid::NewTile(TileColor color, TileMode mode) {
    // Cells and lists keep pointers to tiles, so growing this container must not move those
    // already made.
    if (freeTiles.empty()) freeTiles.push_back(&tiles.emplace_back());
    Tile& tile = *freeTiles.back();
    freeTiles.pop_back();
    tile = Tile{};
    tile.id = ++tilesMade;
    tile.tileColor = color;
    tile.tileMode = mode;
    return tile;
}

// Until this call a removed tile isn't handed out again, so pointers to it still show its old
// state.
void PuzzleGrid::ForgetRemovedTiles() {
    freeTiles.insert(freeTiles.end(), releasedTiles.begin(), releasedTiles.end());
    releasedTiles.clear();
}

// The cell should have been emptied by UnSetTile: SetColor clears only the Unset plane, and the
// bit of an earlier colour would stay behind.
void PuzzleGrid::SetTile(PlaceHolder& cell, Tile& tile) {
    cell.tile = &tile;
    tile.currentHolder = &cell;
    cell.isOccupied = true;
    if (HasColorBits(cell)) {
        SetColor(cell, tile.tileColor);
        cell.bitMode = tile.tileMode;
    }
    cell.recentChange = tileSetCounter++;
}

// The tile keeps its currentHolder, but IsOnBoard turns false because the cell no longer points
// back.
Tile* PuzzleGrid::UnSetTile(PlaceHolder& cell) {
    Tile* tile = cell.tile;
    if (!tile) return nullptr;
    if (HasColorBits(cell)) UnSetColor(cell);
    cell.isOccupied = false;
    cell.tile = nullptr;
    return tile;
}

void PuzzleGrid::SetColor(PlaceHolder& cell, TileColor color) {
    const auto [x, y] = cell.gridCoord;
    const int plane = static_cast<int>(color);
    // A tile at {2, 3} has bit 2 in row entry 4 and bit 3 in column entry 3. Clearing comes before
    // setting, so that Unset as the new colour ends with its bit on.
    rowBits[unsetPlane][y + 1] &= ~(1 << x);
    colBits[unsetPlane][x + 1] &= ~(1 << y);
    rowBits[plane][y + 1] |= 1 << x;
    colBits[plane][x + 1] |= 1 << y;
    cell.bitColor = color;
}

void PuzzleGrid::UnSetColor(PlaceHolder& cell) {
    const auto [x, y] = cell.gridCoord;
    // Taken from the cell, not the tile, whose colour may have changed since the bits were set.
    const int plane = static_cast<int>(cell.bitColor);
    rowBits[plane][y + 1] &= ~(1 << x);
    colBits[plane][x + 1] &= ~(1 << y);
    rowBits[unsetPlane][y + 1] |= 1 << x;
    colBits[unsetPlane][x + 1] |= 1 << y;
    cell.bitColor = TileColor::Unset;
}

void PuzzleGrid::ChangeToBlockerPlaceHolder(PlaceHolder& cell, const LevelTemplate& level) {
    const GridVector place = cell.gridCoord;
    // This drops the tile pointer and bitColor but leaves the grid's bits alone, so UnSetTile has
    // to come first.
    cell = PlaceHolder{};
    cell.gridCoord = place;
    MakeBlocker(cell, level);
}

void PuzzleGrid::UpdatePathWeights() {
    UpdatePathSearchOffsets();

    struct Run {
        GridVector start;
        int length;
    };
    std::array<Run, columns * rows> runs;
    size_t runCount = 0;
    for (int y = rows - 1; y >= 0; --y) {
        int length = 0;
        // Goes one step past the last column, so that a run touching the right edge is closed too.
        for (int x = 0; x <= columns; ++x) {
            if (x < columns) {
                PlaceHolder& cell = GetPlaceHolder({x, y});
                if (cell.HoldsTiles()) cell.SetLevelWeight(1);
                if (cell.IsImmovable()) {
                    ++length;
                    continue;
                }
            }
            if (length) runs[runCount++] = {{x - length, y}, length};
            length = 0;
        }
    }
    // Only after the whole scan, which sets weights to 1 row by row and would otherwise close the
    // cells just opened further down.
    for (const Run& run : std::span(runs).first(runCount)) OpenBandBelow(run.start, run.length);
}

// A slope towards the wall that the run touches, else a V.
void PuzzleGrid::OpenBandBelow(GridVector start, int length) {
    const bool touchesLeft = start.x == 0;
    const bool touchesRight = !touchesLeft && start.x + length == columns;
    // Away from the walls a run of 3 opens depths 1, 2, 1 and a run of 4 opens 1, 2, 2, 1. At the
    // left wall 3 cells give 3, 2, 1, at the right wall 1, 2, 3. A run over the full width counts
    // as touching the left.
    for (int j = 0; j < length; ++j) {
        const bool goesDown = touchesRight || (!touchesLeft && j < (length + 1) / 2);
        const int depth = goesDown ? 1 + j : length - j;
        if (PlaceHolder* cell = GetTilePlaceHolder({start.x + j, start.y - depth})) cell->SetLevelWeight(0);
    }
}

// A gap that reaches the bottom row keeps no look-ahead.
void PuzzleGrid::UpdatePathSearchOffsets() {
    for (PlaceHolder& cell : placeHolders) {
        if (cell.holderType != PlaceHolderType::PassThrough) continue;
        const auto [x, y] = cell.gridCoord;
        // With gaps in rows 4 and 5 above a cell in row 3, the offsets are 1 and 2. Any other kind
        // of cell ends the search, a blocker too.
        for (int below = y - 1; below >= 0; --below) {
            if (GetPlaceHolder({x, below}).holderType == PlaceHolderType::PassThrough) continue;
            cell.pathSearchOffset = y - below;
            break;
        }
    }
}
