// A band with soft edges, drawn stretch by stretch.
#pragma once

#include "engine/draw/Batcher.h"
#include "engine/draw/Image.h"

struct RibbonEnd {
    Vec2 place;
    Vec2 aside;  // from the middle to its left edge
    Color color;
};

inline void DrawRibbon(Batcher& batcher, const RibbonEnd& from, const RibbonEnd& to) {
    static const Image image("pathTrack");
    const Picture* picture = image.Get();
    if (!picture) return;
    const auto corner = [picture](const RibbonEnd& end, float side) {
        const float edge = side < 0 ? picture->uv.min.y : picture->uv.max.y;
        return Corner{end.place + end.aside * side, {picture->uv.Center().x, edge}, end.color};
    };
    batcher.Quad(*picture->texture, corner(from, -1), corner(to, -1), corner(to, 1), corner(from, 1));
}
