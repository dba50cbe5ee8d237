// Puts a picture of an atlas somewhere, for things that are drawn by the dozen and need no object each.
#pragma once

#include "engine/draw/Batcher.h"
#include "engine/draw/Image.h"

inline void Stamp(Batcher& batcher, const Image& image, Vec2 center, Vec2 scale, Color color = {}) {
    const Picture* picture = image.Get();
    if (!picture) return;
    const Vec2 corner = center - picture->size * scale * 0.5f;
    batcher.Rectangle(*picture->texture, {corner + picture->drawn.min * scale, corner + picture->drawn.max * scale},
                      picture->uv, color);
}
