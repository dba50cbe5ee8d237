/*
 * Takes in all four corners, since under a turn or a shear the outermost points can be any of
 * them.
 */
#include "engine/draw/Bounds.h"

Rect MapBounds(const Affine& transform, const Rect& area) {
    const Vec2 first = transform * area.min;
    Rect mapped{first, first};
    mapped.Include(transform * area.max);
    mapped.Include(transform * Vec2{area.min.x, area.max.y});
    mapped.Include(transform * Vec2{area.max.x, area.min.y});
    return mapped;
}
