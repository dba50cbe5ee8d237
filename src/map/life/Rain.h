// Rain under the clouds of an island that nobody has come to yet.
#pragma once

#include "engine/draw/Drawable.h"

class Rain : public Drawable {
  public:
    Vec2 size;

    void Draw(Batcher& batcher) override;
    Rect Bounds() override { return {size * -0.5f, size * 0.5f}; }
    static void Describe(Class<Rain>& c);
};
