// What gives each kind of island its character.
#pragma once

#include <array>
#include <string_view>

#include "engine/base/Geometry.h"
#include "map/MapLayout.h"

struct IslandStyle {
    Color upperGround;
    Color lowerGround;
    Color cliff;
    Color beach;
    Color beachEdge;
    std::string_view landmark;  // one to an island
    std::array<std::string_view, 3> plants;
};

const IslandStyle& StyleOf(IslandLook look);
