// An island from the shallows to the grass. The sea breathes on its beach; far islands lie in the mist.
#pragma once

#include <vector>

#include "engine/draw/Drawable.h"
#include "map/island/Coast.h"
#include "map/island/IslandStyle.h"

class IslandGround : public Drawable {
  public:
    float mist = 0;

    void Shape(const IslandPlan& plan);
    // Whether a thing of that radius stands on the grass.
    bool IsInland(Vec2 place, float radius) const;

    void Draw(Batcher& batcher) override;
    Rect Bounds() override;

  private:
    struct Slab {
        float outset;
        float width;  // inwards; 0 fills it
        float rise;
        Color foot;
        Color top;
        bool isBelowNext = false;
    };
    void Fill(Batcher& batcher, const Slab& slab) const;
    void Line(Batcher& batcher, float outset, float width, Color foam) const;
    Color Misty(Color clear) const;

    void DrawShallows(Batcher& batcher) const;
    void DrawLand(Batcher& batcher) const;
    void DrawPattern(Batcher& batcher) const;
    const CoastPoint& PointAt(std::size_t i) const { return coast[i % points * (coast.size() / points)]; }
    void ChoosePoints(float pixelsPerUnit);

    std::vector<CoastPoint> coast;
    Rect inland;  // nothing below it is seen
    std::vector<Vec2> patternPlaces;
    const IslandStyle* style = nullptr;
    Vec2 size;
    float phase = 0;
    std::size_t points = 2;  // of the coast that are drawn
    bool isFar = false;
};
