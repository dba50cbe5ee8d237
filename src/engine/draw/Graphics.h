// The little of OpenGL ES 2 that the batcher needs: one shader, one stream of quads.
#pragma once

#include <cstddef>
#include <functional>

#include "engine/base/Geometry.h"

namespace Graphics {

void FitWindow();        // draws into the whole window from here on
void Fill(Color color);  // what is drawn into now
// Corners of 20 bytes: position, place in the texture, colour, effect.
void SetVertices(const void* corners, std::size_t bytes);
void DrawQuads(unsigned texture, std::size_t first, std::size_t count);
// From here on colours lie below a veil: `shade` has the light that it adds, and as alpha the share of theirs that is
// left.
void SetShade(Color shade);
// Draws into a texture in the place of the window.
void DrawInto(unsigned texture, Vec2 size, const std::function<void()>& draw);

// Counts instead of drawing: each pixel holds how often it was painted, from 0 to 255 times.
void CountPaint(bool isCounting);
float MeanPaint();  // of the whole window
std::size_t HeldBytes();
// Of the device; phones share theirs with the program. 0 without a window.
int MemoryInMegabytes();

// In pixels of the window; what is drawn into has that share of them.
void SetClip(int x, int y, int width, int height, float share);
void ClearClip();

}  // namespace Graphics
