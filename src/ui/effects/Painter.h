// Draws pictures and texts that hang on no object: one sprite or label serves for many places of a drawable that
// shows many small moving things.
#pragma once

#include "engine/draw/Drawable.h"

class Painter {
  public:
    explicit Painter(Batcher& ownBatcher)
        : batcher(ownBatcher), toScreen(ownBatcher.ToScreen()), tint(ownBatcher.Tint()) {}

    // `pose` is within the drawable whose turn it is.
    void Draw(Drawable& picture, const Affine& pose, Color color = {}, Effect effect = {}) {
        if (color.a <= 0) return;
        batcher.SetPlace(toScreen * pose, tint * picture.Tint() * color, effect);
        picture.Draw(batcher);
    }

  private:
    Batcher& batcher;
    const Affine toScreen;
    const Color tint;
};
