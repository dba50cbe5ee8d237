// The areas that things cover.
#pragma once

#include "engine/base/Geometry.h"

// An area of that size whose pivot, a share of it from the lower left corner, lies at the origin.
inline Rect AreaAround(Vec2 size, Vec2 pivot) { return {size * pivot * -1, size - size * pivot}; }

// The smallest upright area around a transformed one.
Rect MapBounds(const Affine& transform, const Rect& area);
