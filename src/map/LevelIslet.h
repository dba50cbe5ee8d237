// The level's own island on the water behind the board: its landmark among plants, and their mirror.
#pragma once

#include <vector>

#include "engine/draw/Sprite.h"

class PuzzleGrid;
struct SceneryColors;

class LevelIslet : public Component {
  public:
    Handle<Sprite> mirror;
    Handle<Sprite> sand;
    Handle<Sprite> turf;
    Handle<Sprite> landmark;
    std::vector<Handle<Sprite>> plants;

    // Where the board leaves the most water in sight; false where that is too little.
    bool Settle(const PuzzleGrid& grid);
    Rect Outline() const;  // in the scenery
    void Paint(const SceneryColors& colors, Image newLandmark);

    static void Describe(Class<LevelIslet>& c);
};
