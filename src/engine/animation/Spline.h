// A smooth path through points, walked at an even pace.
#pragma once

#include <vector>

#include "engine/object/Object.h"

class Spline : public Component {
  public:
    std::vector<Vec2> points;  // in units of the object

    // From 0 at the first point to 1 at the last; in world units.
    Vec2 At(float share);
    float Length();  // in units of the object
    void Refresh();  // after the points have changed

    static void Describe(Class<Spline>& c);

  private:
    Vec2 Between(std::size_t segment, float t) const;

    std::vector<float> lengths;  // up to each step, `stepsPerSegment` for each stretch
};
