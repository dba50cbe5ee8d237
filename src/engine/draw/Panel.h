// What holds for everything drawn below an object: its layer, opacity and clipping.
#pragma once

#include <cstdint>

#include "engine/draw/Layer.h"
#include "engine/object/Object.h"

class Panel : public Component {
  public:
    Layer layer;  // unset: layer and order of the panel around this one
    int order = 0;
    int depth = 0;
    float alpha = 1;
    bool isTouchable = true;

    // Clipped to `size` around the object, off where a side is zero.
    Vec2 clipSize;
    Vec2 clipPivot{0.5f, 0.5f};

    // With what the panels around it say.
    Layer EffectiveLayer() const;
    int EffectiveOrder() const;
    float EffectiveAlpha() const;
    bool IsTouchableThroughout() const;
    // The part of the world that shows; false where nothing limits it.
    bool FindClip(Rect& worldArea) const;

    static void Describe(Class<Panel>& c);

  private:
    friend class DrawList;
    Handle<Panel> outer;  // kept right by the draw list
};
