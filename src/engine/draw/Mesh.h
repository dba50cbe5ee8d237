// A strip of picture whose shape code rewrites each frame: flags, ribbons, webs.
#pragma once

#include <vector>

#include "engine/draw/Drawable.h"
#include "engine/draw/Image.h"

class Mesh : public Drawable {
  public:
    // Two for each step along the strip: one edge, then the other. `uv` is a share of the picture.
    std::vector<Corner> corners;
    Image image;

    void Draw(Batcher& batcher) override;
    Rect Bounds() override;
    static void Describe(Class<Mesh>& c);
};
