// Draws the world as it stands.
#pragma once

#include <cstddef>

#include "engine/base/Geometry.h"

namespace Renderer {

void SetBackground(Color color);
void DrawWorld();
void GatherWorld();  // the processor's part of it

struct Count {
    std::size_t quads = 0;
    std::size_t calls = 0;
};
Count LastFrame();

// How often the last frame painted a pixel, on average over the window.
float CountPaint();

}  // namespace Renderer
