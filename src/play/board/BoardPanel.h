// The cells of the board and the plate that they lie on: it follows their outline, with round corners.
#pragma once

#include <vector>

#include "engine/draw/PreparedPicture.h"
#include "engine/draw/Sprite.h"
#include "levels/GridVector.h"
#include "ui/effects/Painter.h"

class PuzzleGrid;

class BoardPanel : public Drawable {
  public:
    // None: there is no plate.
    void Lay(const PuzzleGrid* grid);

    void Draw(Batcher& batcher) override;
    Rect Bounds() override { return {}; }
    static void Describe(Class<BoardPanel>& c) { c.Include<Drawable>(); }

  private:
    struct Coat {
        const char* plate;
        float reach;   // beyond the cells
        float radius;  // where the outline turns inwards
        float sink;
        Color top;
        Color bottom;
    };
    static const Coat coats[];

    // Where the outline turns inwards, and to which side.
    struct Nook {
        Vec2 place;
        Vec2 direction;
    };
    void Cover(const Rect& row);
    void LayCoat(Painter& painter, const Coat& coat);
    void LayCells(Painter& painter);
    void ShadeGaps(Painter& painter);

    std::vector<GridVector> cells;
    std::vector<GridVector> gaps;  // cells that are missing within the board
    std::vector<Rect> runs;        // of neighbouring cells, along rows and columns
    std::vector<Nook> nooks;
    std::vector<Vec2> joints;   // where two cells meet only at their corners
    std::vector<Rect> covered;  // by rows of equal length together
    PreparedPicture picture;
    Sprite plate;
    Sprite fillet;
    Sprite hollow;
    Sprite plain;
};
