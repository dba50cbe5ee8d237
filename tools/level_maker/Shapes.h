// The pictures that boards are cut to.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "levels/LevelTemplate.h"

struct Shape {
    std::array<std::string, 8> rows;  // from the top; signs as in Shapes.cpp

    bool IsLow() const;  // creatures soon reach the bottom of every column
    int CountObstacles() const;
    std::vector<PlaceHolderInfo> Build(char obstacle) const;  // a sign of BoardDrawing.h
};

const std::vector<Shape>& AllShapes();
