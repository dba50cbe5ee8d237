// What gives each kind of island its character.
#pragma once

#include <array>

#include "engine/base/Geometry.h"
#include "engine/draw/Image.h"
#include "map/MapLayout.h"

struct IslandStyle {
    Color upperGround;
    Color lowerGround;
    Color cliff;
    Color beach;
    Color beachEdge;
    Image pattern;  // strewn over the ground, white
    std::array<Image, 3> plants;
    const char* visitors = nullptr;  // a template: who lives at the landmark
};

const IslandStyle& StyleOf(IslandLook look);
