// The faces of letter tiles, and the light that runs over the precious ones.
#pragma once

#include "engine/draw/Sprite.h"

struct Tile;

namespace LetterFace {

// Also sets the colours: those of a crew's letters belong to its event.
void Show(const Tile& tile, Sprite& face);
Color ColorOfSide(const Tile& tile);  // seen while it turns

}  // namespace LetterFace

// A band of light that crosses a letter tile.
class Gleam : public Drawable {
  public:
    float share = 0;  // of the way across

    void Draw(Batcher& batcher) override;
    Rect Bounds() override { return {}; }
};
