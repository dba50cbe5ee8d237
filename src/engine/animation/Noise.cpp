/*
 * Computes gradient noise: each corner of the grid square around the point gets a slope from a
 * hash of its coordinates, and the four pulls are blended by eased distance. Nothing is stored, so
 * the same point gives the same value each time.
 */
#include "engine/animation/Noise.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace {

// Flat at 0 and 1 in slope and curvature, so no seams show between squares.
float Ease(float t) { return t * t * t * (t * (t * 6 - 15) + 10); }

// The slope that the grid point gives its surroundings, in one of eight directions, times the way to them.
float Pull(int gridX, int gridY, float wayX, float wayY) {
    // Unsigned, so that overflow wraps and negative coordinates work too.
    std::uint32_t mixed =
        static_cast<std::uint32_t>(gridX) * 0x9e3779b1u ^ static_cast<std::uint32_t>(gridY) * 0x85ebca77u;
    mixed = (mixed ^ mixed >> 15) * 0x2c1b3c6du;
    mixed ^= mixed >> 13;
    constexpr float diagonal = 0.70710678f;
    constexpr float slopes[8][2] = {{1, 0},
                                    {-1, 0},
                                    {0, 1},
                                    {0, -1},
                                    {diagonal, diagonal},
                                    {-diagonal, diagonal},
                                    {diagonal, -diagonal},
                                    {-diagonal, -diagonal}};
    const float* slope = slopes[mixed & 7];
    return slope[0] * wayX + slope[1] * wayY;
}

}  // namespace

float Noise(float x, float y) {
    // Rounds down below zero as well: -0.3 lies in square -1, 0.7 along. A plain cast would give
    // 0.
    const float left = std::floor(x);
    const float below = std::floor(y);
    const int gridX = static_cast<int>(left);
    const int gridY = static_cast<int>(below);
    const float wayX = x - left;
    const float wayY = y - below;
    const float low = std::lerp(Pull(gridX, gridY, wayX, wayY), Pull(gridX + 1, gridY, wayX - 1, wayY), Ease(wayX));
    const float high =
        std::lerp(Pull(gridX, gridY + 1, wayX, wayY - 1), Pull(gridX + 1, gridY + 1, wayX - 1, wayY - 1), Ease(wayX));
    constexpr float widest = 0.70710678f;
    // The blend reaches at most `widest` either way, so this maps it to 0 to 1; the clamp catches
    // rounding.
    return std::clamp(0.5f + std::lerp(low, high, Ease(wayY)) / (2 * widest), 0.0f, 1.0f);
}
