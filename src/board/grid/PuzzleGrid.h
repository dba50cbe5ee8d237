// The 8 by 8 cells and the row above them where new tiles appear. Colours are mirrored in bits, by row and by column,
// so that matches and hints are found with shifts.
#pragma once

#include <array>
#include <cstdint>
#include <deque>
#include <span>
#include <string_view>
#include <vector>

#include "board/grid/PlaceHolder.h"
#include "engine/base/Geometry.h"
#include "levels/LevelTemplate.h"

// Planes by TileColor, lines 1 to 8 with an empty guard line at both ends.
using ColorBits = std::array<std::array<int32_t, LevelTemplate::rows + 2>, 8>;

class SeededRandom;

class PuzzleGrid {
  public:
    static constexpr int columns = LevelTemplate::columns;
    static constexpr int rows = LevelTemplate::rows;
    static constexpr float tileWidth = 84;

    PuzzleGrid(const LevelTemplate& level, std::string_view language);
    PuzzleGrid(const PuzzleGrid&) = delete;
    PuzzleGrid& operator=(const PuzzleGrid&) = delete;

    static bool IsValidGridPosition(GridVector v) { return v.x >= 0 && v.x < columns && v.y >= 0 && v.y <= rows; }
    static bool IsOnBoard(GridVector v) { return IsValidGridPosition(v) && v.y < rows; }
    static Vec2 GridToWorld(GridVector v) { return {tileWidth * v.x - tileWidth * (columns - 1) / 2, tileWidth * v.y}; }

    PlaceHolder& GetPlaceHolder(GridVector v) { return placeHolders[v.x + v.y * columns]; }
    const PlaceHolder& GetPlaceHolder(GridVector v) const { return placeHolders[v.x + v.y * columns]; }
    PlaceHolder* GetTilePlaceHolder(GridVector v);  // null outside, and for gaps and holes
    const PlaceHolder* GetTilePlaceHolder(GridVector v) const;
    Tile* GetTile(GridVector v) const { return IsValidGridPosition(v) ? GetPlaceHolder(v).tile : nullptr; }

    std::span<PlaceHolder> All() { return placeHolders; }
    std::span<PlaceHolder> Board() { return std::span(placeHolders).first(columns * rows); }
    std::span<const PlaceHolder> All() const { return placeHolders; }
    std::span<const PlaceHolder> Board() const { return std::span(placeHolders).first(columns * rows); }

    std::vector<Tile*> FindAllLetterTiles(bool skipIndestructable) const;
    std::vector<Tile*> FindTilesByType(TileColor color) const;  // column by column
    std::vector<Tile*> FindSelectableLetters() const;           // row by row
    int GetNumOfLettersOnBoard() const;
    int GetSpecialTileCount() const;
    bool CanDropToBottom(GridVector cell) const;  // whether a cage would be free there

    using Cells = std::vector<PlaceHolder*>;
    Cells GetRowPlaceHolders(int row);
    Cells GetColumnPlaceHolders(int column);
    Cells GetShellPlaceHolders(GridVector center, int radius = 1);
    // Cells with an ordinary coloured tile, in the order drawn.
    Cells GetRandomNormalTilePlaceHolders(SeededRandom& random, int quantity);
    // Each neighbour once, in the order met; never one of the given cells or a spawn cell.
    void AddAdjacentTiles(std::span<PlaceHolder* const> cells, Cells& neighbours);

    Tile& NewTile(TileColor color, TileMode mode);
    // The memory is used again only after ForgetRemovedTiles: running effects may still point to the tile.
    void ReleaseTile(Tile& tile) { releasedTiles.push_back(&tile); }
    void ForgetRemovedTiles();

    void SetTile(PlaceHolder& cell, Tile& tile);
    Tile* UnSetTile(PlaceHolder& cell);
    void SetColor(PlaceHolder& cell, TileColor color);
    void UnSetColor(PlaceHolder& cell);
    // Of a cell without a tile.
    void ChangeToBlockerPlaceHolder(PlaceHolder& cell, const LevelTemplate& level);

    // Weight 0 opens the band below each run of immovable cells, so that tiles slide in from the side.
    void UpdatePathWeights();

    const ColorBits& RowBits() const { return rowBits; }
    const ColorBits& ColBits() const { return colBits; }

  private:
    void UpdatePathSearchOffsets();
    void OpenBandBelow(GridVector start, int length);

    std::array<PlaceHolder, LevelTemplate::cells> placeHolders;
    ColorBits rowBits{};
    ColorBits colBits{};
    int tileSetCounter = 0;
    int tilesMade = 0;
    std::deque<Tile> tiles;
    std::vector<Tile*> freeTiles;
    std::vector<Tile*> releasedTiles;
};
