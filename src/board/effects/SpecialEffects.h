// Stripes, bombs, super bombs and what two of them do together. They hold the board until their last tile has gone.
#pragma once

#include <span>
#include <vector>

#include "engine/time/Routine.h"
#include "levels/GridVector.h"
#include "levels/TileColor.h"

struct PlaceHolder;
struct Tile;
class TilePuzzleController;

class SpecialEffects {
  public:
    explicit SpecialEffects(TilePuzzleController& ownLevel) : level(ownLevel) {}

    // Whether the two act together when swapped; prepares them to.
    bool PrepareCombo(Tile& a, Tile& b);
    void Run(Tile& tile);  // what the tile does as it is queued for removal
    void DestroyedBySpecialEffect(Tile& tile);

    // Both return how many tiles they take.
    int ProcessStripe(std::span<PlaceHolder* const> cells, GridVector source, bool isHorizontalStripe);
    int ProcessBomb(GridVector source, TileColor color, int shellSize);
    void RemoveTilesOfColor(TileColor color);  // asked for by tutorials

  private:
    void FireStripe(Tile& tile);
    void FireBomb(Tile& tile);
    void FireSuperBomb(Tile& tile);
    void FireDoubleStripe(Tile& a, Tile& b);
    void FireDoubleBomb(Tile& a, Tile& b);
    void FireStripeAndBomb(Tile& a, Tile& b);
    void FireDoubleSuperBomb(Tile& a, Tile& b);
    void ClearLine(GridVector source, int line, bool isHorizontal, TileColor color);
    void Announce(Tile& tile);

    Routine DeleteTileLater(PlaceHolder* cell, double hitDelay, double removalDelay);
    void StartDeletion(Tile& tile, double hitDelay, double removalDelay);
    Routine RaiseMultiplierLater(Tile* tile, double delay);
    Routine ProcessSuperBomb(Tile* superBomb, std::vector<Tile*> targets);
    Routine RemoveOneByOne(std::vector<Tile*> targets);

    TilePuzzleController& level;
};
