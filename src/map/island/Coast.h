// The outlines of islands.
#pragma once

#include <vector>

#include "engine/base/Geometry.h"

// A draw that repeats: the same island looks the same at each visit.
class Chance {
  public:
    explicit Chance(int seed) : state(static_cast<unsigned>(seed) * 2654435761u + 97u) {}
    float Between(float low, float high);
    int Below(int count) { return static_cast<int>(Between(0, static_cast<float>(count) - 0.001f)); }

  private:
    unsigned state;
};

struct CoastPoint {
    Vec2 place;
    Vec2 outward;  // of length 1
};

// Counter-clockwise around the middle, with bays and headlands.
std::vector<CoastPoint> MakeCoast(Vec2 size, int seed);
bool IsWithin(const std::vector<CoastPoint>& coast, Vec2 place);
// The largest one around the middle, a little away from the coast.
Rect RectangleWithin(const std::vector<CoastPoint>& coast);
