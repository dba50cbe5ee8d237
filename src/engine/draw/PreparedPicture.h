// What costs much to draw and seldom changes: drawn once into a texture of its own, and from there in one coat.
#pragma once

#include <functional>
#include <memory>

#include "engine/draw/Batcher.h"

class PreparedPicture {
  public:
    PreparedPicture();
    ~PreparedPicture();

    // `draw` stays within the area. It is asked again after Forget, for another window and where the picture is shown
    // larger than before.
    void Draw(Batcher& batcher, const Rect& area, const std::function<void(Batcher&)>& draw);
    void Forget();

  private:
    void Prepare(const Batcher& batcher, const Rect& area, const std::function<void(Batcher&)>& draw);

    std::unique_ptr<Texture> texture;
    Rect place;
    float pixelsPerUnit = 0;
    bool isWhole = false;
};
