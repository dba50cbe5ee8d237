// An island from the shallows to the grass. The sea breathes on its beach; far islands lie in the mist.
#pragma once

#include <vector>

#include "engine/draw/Drawable.h"
#include "map/MapLayout.h"
#include "map/island/AreaPieces.h"
#include "map/island/Coast.h"
#include "map/island/IslandStyle.h"

class IslandGround : public Drawable {
  public:
    float mist = 0;

    void Shape(const IslandPlan& newPlan);
    bool IsLand(Vec2 place) const { return IsWithin(outlines.front().coast, place); }
    // Whether a thing of that radius stands on the grass.
    bool IsInland(Vec2 place, float radius) const;

    void DrawShallows(Batcher& batcher) const;
    void Draw(Batcher& batcher) override;
    Rect Bounds() override;

  private:
    struct Outline {
        float deviation;  // from the coast as it is
        Coast coast;
    };
    struct Slab {
        float outset;
        float width;  // inwards
        float rise;
        Color foot;
        Color top;
        bool isBelowNext = false;
    };
    static std::vector<AreaPiece> GrassWithin(const Coast& coast);
    const Outline& OutlineFor(const Batcher& batcher) const;

    template <class Stretch>
    void DrawAlong(const Batcher& batcher, const Stretch& drawStretch) const;
    void Fill(Batcher& batcher, const Slab& slab) const;
    void FillGrass(Batcher& batcher) const;
    void Line(Batcher& batcher, float outset, float width, Color foam) const;
    Color ShadeAt(float height, Color foot, Color top) const;
    Color Misty(Color clear) const;

    void DrawDepths(Batcher& batcher, float outset) const;
    void DrawPattern(Batcher& batcher) const;
    void DrawHill(Batcher& batcher) const;
    Color LawnColor() const;
    void DrawRamp(Batcher& batcher) const;

    IslandPlan plan;
    std::vector<Outline> outlines;  // the finest first
    std::vector<AreaPiece> grass;   // all but its edge
    std::vector<Rect> opaqueAreas;
    std::vector<Vec2> patternPlaces;
    std::vector<Vec2> grovePatches;  // the ground below plants
    const IslandStyle* style = nullptr;
    float phase = 0;
};

// What of an island lies below the water: on the map it comes before the land of all islands.
class IslandShallows : public Drawable {
  public:
    Handle<IslandGround> island;

    void Draw(Batcher& batcher) override { island->DrawShallows(batcher); }
    Rect Bounds() override { return island->Bounds(); }
};
