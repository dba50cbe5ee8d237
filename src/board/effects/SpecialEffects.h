// Stripes, bombs, super bombs and what two of them do together. They hold the board until their last tile has gone.
#pragma once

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

    // A stripe runs along a row or a column; the farther from the source, the later. How many tiles it takes.
    int ClearLine(GridVector source, int line, bool isHorizontal, TileColor color);
    void RemoveTilesOfColor(TileColor color);  // asked for by tutorials

  private:
    void FireStripe(Tile& tile);
    void FireBomb(Tile& tile);
    void FireSuperBomb(Tile& tile);
    void FireDoubleStripe(Tile& a, Tile& b);
    void FireDoubleBomb(Tile& a, Tile& b);
    void FireStripeAndBomb(Tile& a, Tile& b);
    void FireDoubleSuperBomb(Tile& a, Tile& b);
    int ProcessBomb(GridVector source, TileColor color, int shellSize);
    void Announce(Tile& tile);
    void Blast(Tile& tile, TileColor color, double delay);

    Routine DeleteTileLater(PlaceHolder* cell, double hitDelay, double removalDelay);
    void StartDeletion(Tile& tile, double hitDelay, double removalDelay);
    Routine RaiseMultiplierLater(Tile* tile, double delay);
    Routine ProcessSuperBomb(Tile* superBomb, std::vector<Tile*> targets);
    Routine RemoveOneByOne(std::vector<Tile*> targets);

    TilePuzzleController& level;
};
