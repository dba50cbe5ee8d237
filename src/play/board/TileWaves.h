// What runs over all tiles: rings around an explosion, and now and then a breeze, for a resting board isn't dead.
#pragma once

#include <span>
#include <vector>

#include "levels/GridVector.h"

class TileView;

class TileWaves {
  public:
    void Calm() { rings.clear(); }
    void BeginRings(GridVector center, float delay) { rings.push_back({center, -delay, 1}); }
    void Advance(float seconds, std::span<TileView> tiles, bool isResting);

  private:
    struct Rings {
        GridVector center;
        float age;
        int next;  // its distance in cells
    };
    void AdvanceRings(float seconds, std::span<TileView> tiles);
    void LetBreezePass(std::span<TileView> tiles) const;

    std::vector<Rings> rings;
    float restAge = 0;
};
