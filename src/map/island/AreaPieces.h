// Areas cut into pieces that are quick to draw.
#pragma once

#include <array>
#include <vector>

#include "engine/base/Geometry.h"

// Its lower and upper edge are level. Corners from the lower left one on, counter-clockwise.
using AreaPiece = std::array<Vec2, 4>;

// What lies within closed lines and not within lines inside them.
std::vector<AreaPiece> CutIntoPieces(const std::vector<std::vector<Vec2>>& lines);
