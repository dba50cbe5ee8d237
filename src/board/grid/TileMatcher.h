// Finds runs of three and the swaps that would make one, with shifts on the colour bits.
#pragma once

#include <array>
#include <optional>
#include <span>
#include <vector>

#include "board/grid/PuzzleGrid.h"

// All runs of one colour in one line together: two runs of three make one match of six.
struct Match {
    std::array<PlaceHolder*, PuzzleGrid::columns> cells{};
    int length = 0;
    TileColor color = TileColor::Unset;

    std::span<PlaceHolder* const> Cells() const { return std::span(cells).first(length); }
};

struct TileHintInfo {
    GridVector holder;
    GridVector direction;
};

class TileMatcher {
  public:
    explicit TileMatcher(PuzzleGrid& ownGrid) : grid(ownGrid) {}

    // Rows first, then columns; each by colour, then by line.
    void GetMatches(std::vector<Match>& matches) const;
    bool HasMatches() const;
    std::optional<TileHintInfo> GetHint() const;

  private:
    std::optional<TileHintInfo> FindHint(const ColorBits& bits, bool isColumn) const;
    std::optional<TileHintInfo> FindSuperBombHint() const;
    bool IsRemovableByGem(GridVector v) const;

    PuzzleGrid& grid;
};
