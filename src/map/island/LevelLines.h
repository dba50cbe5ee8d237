// A landscape on a grid, and the lines along which it has one height.
#pragma once

#include <vector>

#include "engine/base/Geometry.h"

class LevelLines {
  public:
    template <class Height>
    LevelLines(const Rect& area, const Height& heightOf)
        : corner(area.min),
          width(static_cast<int>(area.Size().x / step) + 2),
          height(static_cast<int>(area.Size().y / step) + 2) {
        heights.reserve(static_cast<std::size_t>(width * height));
        for (int i = 0; i < width * height; ++i) heights.push_back(heightOf(PlaceOf(i)));
    }

    float HeightAt(Vec2 place) const;  // within the area
    // Closed, with what is lower on their left. At the edges of the area all must be higher.
    std::vector<std::vector<Vec2>> At(float level) const;

  private:
    static constexpr float step = 40;

    Vec2 PlaceOf(int i) const {
        return corner + Vec2{static_cast<float>(i % width), static_cast<float>(i / width)} * step;
    }

    Vec2 corner;
    int width;
    int height;
    std::vector<float> heights;  // row by row
};
