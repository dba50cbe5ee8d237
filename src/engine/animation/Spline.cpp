/*
 * Walks a curve through the points at an even pace. Refresh measures the curve in short straight
 * steps and stores the running length, Length reads the last entry, and At searches the table for
 * the wanted distance and turns it back into a place on a segment.
 */
#include "engine/animation/Spline.h"

#include <algorithm>

namespace {

constexpr std::size_t stepsPerSegment = 16;

}  // namespace

// Through the two points at its ends, heading at each along the line between that point's neighbours.
Vec2 Spline::Between(std::size_t segment, float t) const {
    const Vec2 from = points[segment];
    const Vec2 to = points[segment + 1];
    // An end point has no neighbour outside, so it stands in for it.
    const Vec2 before = segment > 0 ? points[segment - 1] : from;
    const Vec2 after = segment + 2 < points.size() ? points[segment + 2] : to;
    const Vec2 start = (to - before) * 0.5f;
    const Vec2 end = (after - from) * 0.5f;
    const float rest = 1 - t;
    return from * (rest * rest * (1 + 2 * t)) + start * (rest * rest * t) + to * (t * t * (3 - 2 * t)) -
           end * (t * t * rest);
}

void Spline::Refresh() {
    lengths.assign(1, 0);
    if (points.size() < 2) return;
    Vec2 last = points[0];
    for (std::size_t step = 1; step <= (points.size() - 1) * stepsPerSegment; ++step) {
        // Counted from step - 1, so step 16 is the end of segment 0, and the last step never asks
        // for a segment beyond the points.
        const std::size_t segment = (step - 1) / stepsPerSegment;
        const float t = static_cast<float>(step - segment * stepsPerSegment) / stepsPerSegment;
        const Vec2 next = Between(segment, t);
        lengths.push_back(lengths.back() + (next - last).Length());
        last = next;
    }
}

float Spline::Length() {
    // Measures at first use; later changes to the points need Refresh.
    if (lengths.empty()) Refresh();
    return lengths.back();
}

Vec2 Spline::At(float share) {
    if (points.empty()) return Host().WorldPosition();
    const float way = std::clamp(share, 0.0f, 1.0f) * Length();
    if (way <= 0) return Host().ToWorld(points.front());
    // The distance is above 0 and the table starts with 0, so there is an entry before this one,
    // and it is smaller. The division below is therefore never by zero.
    const auto reached = std::ranges::lower_bound(lengths, way);
    if (reached == lengths.end()) return Host().ToWorld(points.back());
    const std::size_t step = static_cast<std::size_t>(reached - lengths.begin()) - 1;
    const float within = (way - lengths[step]) / (lengths[step + 1] - lengths[step]);
    const std::size_t segment = step / stepsPerSegment;
    // Step 20 and a half lies in segment 1, at 4.5 / 16, about 0.28.
    const float t = (static_cast<float>(step - segment * stepsPerSegment) + within) / stepsPerSegment;
    return Host().ToWorld(Between(segment, t));
}

void Spline::Describe(Class<Spline>& c) { c.Field("points", &Spline::points); }

REGISTER(Spline);
