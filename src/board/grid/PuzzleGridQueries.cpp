/*
 * Searches the grid for tiles and cells without changing it. Cells lie row by row with the spawn
 * row last, so Board() leaves that row out and All() takes it in. A letter is one more tile colour
 * here, so finding letters is a colour search with a filter.
 */
#include <algorithm>

#include "board/grid/PuzzleGrid.h"
#include "board/supply/SeededRandom.h"

std::vector<Tile*> PuzzleGrid::FindAllLetterTiles(bool skipIndestructable) const {
    std::vector<Tile*> found = FindTilesByType(TileColor::Letter);
    if (skipIndestructable) std::erase_if(found, [](const Tile* tile) { return tile->isLetterIndestructable; });
    return found;
}

std::vector<Tile*> PuzzleGrid::FindTilesByType(TileColor color) const {
    std::vector<Tile*> found;
    for (int x = 0; x < columns; ++x) {
        for (int y = 0; y < rows; ++y) {
            Tile* tile = GetTile({x, y});
            if (tile && tile->tileColor == color) found.push_back(tile);
        }
    }
    return found;
}

std::vector<Tile*> PuzzleGrid::FindSelectableLetters() const {
    std::vector<Tile*> found;
    for (const PlaceHolder& cell : Board()) {
        if (cell.isChained || !cell.tile || !cell.tile->IsLetter() || cell.tile->isLetterIndestructable) continue;
        found.push_back(cell.tile);
    }
    return found;
}

int PuzzleGrid::GetNumOfLettersOnBoard() const {
    return static_cast<int>(
        std::ranges::count_if(Board(), [](const PlaceHolder& cell) { return cell.tile && cell.tile->IsLetter(); }));
}

// Takes in the spawn row, unlike the letter count, so a special tile still above the board is
// counted.
int PuzzleGrid::GetSpecialTileCount() const {
    return static_cast<int>(
        std::ranges::count_if(All(), [](const PlaceHolder& cell) { return cell.tile && cell.tile->IsSpecial(); }));
}

// A real cell below blocks, even an empty one; gaps and holes give null and are passed over. In
// row 0 nothing is scanned and the answer is yes.
bool PuzzleGrid::CanDropToBottom(GridVector cell) const {
    for (int y = cell.y - 1; y >= 0; --y) {
        if (GetTilePlaceHolder({cell.x, y})) return false;
    }
    return true;
}

PuzzleGrid::Cells PuzzleGrid::GetRandomNormalTilePlaceHolders(SeededRandom& random, int quantity) {
    Cells candidates;
    for (PlaceHolder& cell : placeHolders) candidates.push_back(&cell);

    Cells picked;
    // An unsuitable cell costs a draw too and is then dropped, so the loop ends, perhaps with
    // fewer than quantity. Erasing in place keeps the order, which ties the picks to the random
    // sequence.
    while (std::ssize(picked) < quantity && !candidates.empty()) {
        const int index = random.Next(static_cast<int>(candidates.size()));
        PlaceHolder* cell = candidates[index];
        const bool isOrdinary = cell->tile && cell->tile->CanSwitchToLetter() && !cell->tile->IsLetter();
        if (isOrdinary && !cell->IsBuffer()) picked.push_back(cell);
        candidates.erase(candidates.begin() + index);
    }
    return picked;
}
