/*
 * Draws a strip along points as one quad for each stretch, with width, colour and picture running
 * evenly from the first point to the last by the number of points, not by their distance. SideOf
 * gives the offset from a point to its left edge, and the right edge is the same offset negated.
 * Neighbouring stretches share these offsets, so no gap opens between them.
 */
#include "engine/draw/Line.h"

#include <algorithm>

#include "engine/draw/Texture.h"

namespace {

Vec2 LeftOf(Vec2 from, Vec2 to) {
    const Vec2 way = to - from;
    const float length = way.Length();
    return length > 0 ? Vec2{-way.y / length, way.x / length} : Vec2{};
}

}  // namespace

// Half a width to the left of the line. At a bend it lies on the line that halves the angle, further out,
// so that both stretches keep their width; sharp bends are cut.
Vec2 Line::SideOf(std::size_t point) const {
    // Needs at least two points, or this divides by zero; Draw returns early for fewer.
    const float share = static_cast<float>(point) / static_cast<float>(points.size() - 1);
    const float half = Lerp(startWidth, endWidth, share) / 2;
    // The first point has no stretch before it and takes the direction of the first one; the last
    // point uses the stretch before it twice.
    const Vec2 before = LeftOf(points[point == 0 ? 0 : point - 1], points[point == 0 ? 1 : point]);
    const Vec2 after = point + 1 < points.size() ? LeftOf(points[point], points[point + 1]) : before;
    const Vec2 sum = before + after;
    const float square = sum.x * sum.x + sum.y * sum.y;
    // The square is 4 for a straight line and nears 0 where the line turns back. There the tip
    // would grow without end, so the side of the next stretch is used.
    if (square < 0.5f) return after * half;
    // For a right angle with sides (0, 1) and (1, 0) the sum is (1, 1) and its square 2, which
    // gives (half, half): half a width away from both stretches.
    return sum * (2 * half / square);
}

void Line::Draw(Batcher& batcher) {
    const Picture* picture = image.Get();
    if (!picture || points.size() < 2) return;
    // Plain lines fade out over the last pixel on each side; pictures have soft edges of their own.
    const float soft = image.IsPlain() ? 0.5f / std::max(batcher.PixelsPerUnit(), 0.001f) : 0;
    const auto cornerAt = [&](std::size_t point, Vec2 side, float height, float alpha) {
        const float share = static_cast<float>(point) / static_cast<float>(points.size() - 1);
        const Vec2 uv{Lerp(picture->uv.min.x, picture->uv.max.x, share),
                      Lerp(picture->uv.min.y, picture->uv.max.y, height)};
        Color tint = Lerp(startColor, endColor, share);
        tint.a *= alpha;
        return Corner{points[point] + side, uv, tint};
    };
    // Makes a side longer or shorter without turning it, and not below zero: a length of 4 becomes
    // 3.5 by -0.5. A zero side has no direction and stays.
    const auto edge = [&](Vec2 side, float by) {
        const float length = side.Length();
        return length > 0 ? side * (std::max(length + by, 0.0f) / length) : side;
    };
    Vec2 side = SideOf(0);
    for (std::size_t i = 1; i < points.size(); ++i) {
        const Vec2 next = SideOf(i);
        const Vec2 from = edge(side, -soft);
        const Vec2 to = edge(next, -soft);
        batcher.Quad(*picture->texture, cornerAt(i - 1, from * -1, 0, 1), cornerAt(i, to * -1, 0, 1),
                     cornerAt(i, to, 1, 1), cornerAt(i - 1, from, 1, 1));
        // The fading rims left and right run from the shortened edge at full alpha to the
        // lengthened one at alpha 0. Pictures skip them.
        for (const float sign : {-1.0f, 1.0f}) {
            if (soft == 0) break;
            batcher.Quad(*picture->texture, cornerAt(i - 1, from * sign, 0, 1), cornerAt(i, to * sign, 0, 1),
                         cornerAt(i, edge(next, soft) * sign, 0, 0), cornerAt(i - 1, edge(side, soft) * sign, 0, 0));
        }
        side = next;
    }
}

Rect Line::Bounds() {
    if (points.empty()) return {};
    Rect area{points[0], points[0]};
    for (const Vec2 point : points) area.Include(point);
    const float half = std::max(startWidth, endWidth) / 2;
    return {area.min - Vec2{half, half}, area.max + Vec2{half, half}};
}

void Line::Describe(Class<Line>& c) {
    c.Include<Drawable>();
    c.Field("points", &Line::points);
    c.Field("startWidth", &Line::startWidth);
    c.Field("endWidth", &Line::endWidth);
    c.Field("startColor", &Line::startColor);
    c.Field("endColor", &Line::endColor);
    c.Field("image", &Line::image);
}

REGISTER(Line);
