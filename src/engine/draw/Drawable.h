// The base of all that shows or can be touched.
#pragma once

#include "engine/draw/Batcher.h"
#include "engine/draw/Layer.h"
#include "engine/object/Object.h"

class Drawable : public Component {
  public:
    Color color;
    Effect effect;

    // The order of drawing and touching: layer, order in the layer, the panel's depth, this depth, place in the tree.
    // Layer and order are the panel's where no layer is set here.
    Layer layer;
    int order = 0;
    int depth = 0;

    // What all colours are multiplied with.
    virtual Color Tint() const { return color; }
    // From the units that it draws in to the world's.
    virtual const Affine& Place() const { return Host().WorldTransform(); }
    virtual void Draw(Batcher& batcher) = 0;
    virtual Rect Bounds() = 0;
    virtual bool TakesTouches() const { return false; }
    virtual bool IsVeil() const { return false; }  // see Veil.h

    static void Describe(Class<Drawable>& c);
};
