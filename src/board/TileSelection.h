// Turns touches on coloured tiles into swaps: tap one and then its neighbour, or press one and drag.
#pragma once

#include <optional>

#include "engine/base/Geometry.h"
#include "levels/GridVector.h"

class TilePuzzleController;

class TileSelection {
  public:
    explicit TileSelection(TilePuzzleController& ownLevel) : level(ownLevel) {}

    // Touches are given in pixels of the screen.
    void Press(GridVector cell, Vec2 touch);
    void Drag(Vec2 touch);
    void Release() { held.reset(); }
    void Clear() { selected = held = {}; }  // whenever the board comes to rest
    std::optional<GridVector> Selected() const { return selected; }

    // The way of a drag: along its larger part, a diagonal counts as vertical. None while it is short.
    static std::optional<GridVector> DirectionOf(Vec2 drag);

  private:
    bool Swap(GridVector cell, GridVector direction);

    TilePuzzleController& level;
    std::optional<GridVector> selected;
    std::optional<GridVector> held;  // below the finger: a second tap lets go of a tile, but a drag still moves it
    Vec2 touchPos;
};
