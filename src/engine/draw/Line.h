// A strip of colour or picture along points.
#pragma once

#include <vector>

#include "engine/draw/Drawable.h"
#include "engine/draw/Image.h"

class Line : public Drawable {
  public:
    std::vector<Vec2> points;
    float startWidth = 8;
    float endWidth = 8;
    Color startColor;  // times `color`
    Color endColor;
    Image image;  // stretched from the first point to the last

    void Draw(Batcher& batcher) override;
    Rect Bounds() override;
    static void Describe(Class<Line>& c);

  private:
    Vec2 SideOf(std::size_t point) const;
};
