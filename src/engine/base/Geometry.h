// Points, rectangles and affine transforms of the plane. Y grows upwards.
#pragma once

#include <algorithm>
#include <cmath>

// A point or a distance; it starts at the origin.
struct Vec2 {
    float x = 0;
    float y = 0;

    friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vec2 operator*(Vec2 a, float factor) { return {a.x * factor, a.y * factor}; }
    // Axis by axis, as for scales; this is no dot product.
    friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
    friend Vec2 operator/(Vec2 a, float divisor) { return {a.x / divisor, a.y / divisor}; }
    friend Vec2& operator+=(Vec2& a, Vec2 b) { return a = a + b; }
    friend Vec2& operator-=(Vec2& a, Vec2 b) { return a = a - b; }
    friend bool operator==(Vec2 a, Vec2 b) = default;

    float Length() const { return std::hypot(x, y); }
};

// Held between the ends: from 0 to 10 at 1.5 gives 10, not 15.
inline float Lerp(float from, float to, float t) { return from + (to - from) * std::clamp(t, 0.0f, 1.0f); }
inline Vec2 Lerp(Vec2 from, Vec2 to, float t) { return {Lerp(from.x, to.x, t), Lerp(from.y, to.y, t)}; }

// Each part of min must be no greater than that of max, or Contains finds nothing.
struct Rect {
    Vec2 min;
    Vec2 max;

    Vec2 Size() const { return max - min; }
    Vec2 Center() const { return (min + max) * 0.5f; }
    // Points on the edges count as inside.
    bool Contains(Vec2 p) const { return p.x >= min.x && p.x <= max.x && p.y >= min.y && p.y <= max.y; }
    bool Overlaps(const Rect& other) const {
        // Strict, so rectangles that just touch don't overlap.
        return min.x < other.max.x && other.min.x < max.x && min.y < other.max.y && other.min.y < max.y;
    }
    // Grows from what is there: a default rectangle already holds the origin and keeps it, so
    // start with min and max at a first point.
    void Include(Vec2 p) {
        min = {std::min(min.x, p.x), std::min(min.y, p.y)};
        max = {std::max(max.x, p.x), std::max(max.y, p.y)};
    }
    friend bool operator==(const Rect&, const Rect&) = default;
};

// Maps a point p to (a·x + c·y + x0, b·x + d·y + y0).
struct Affine {
    // By default the identity, which leaves points where they are.
    float a = 1, b = 0, c = 0, d = 1, x0 = 0, y0 = 0;

    // Scales first, then turns counter-clockwise, then moves.
    static Affine Make(Vec2 position, float degrees, Vec2 scale);

    Vec2 operator*(Vec2 p) const { return {a * p.x + c * p.y + x0, b * p.x + d * p.y + y0}; }
    Affine operator*(const Affine& inner) const;
    Affine Inverse() const;  // of a flattened transform: the one that maps everything to the origin
    friend bool operator==(const Affine&, const Affine&) = default;
};

// Opaque white by default, which changes nothing when multiplied.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    static Color FromHex(unsigned rgb, float alpha = 1) {
        // 0xff8000 gives red 1, green 128 / 255 or about 0.5, and blue 0. Bits above the lowest 24
        // are ignored.
        return {((rgb >> 16) & 255) / 255.0f, ((rgb >> 8) & 255) / 255.0f, (rgb & 255) / 255.0f, alpha};
    }
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    // Tints channel by channel, alpha included.
    friend Color operator*(Color x, Color y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
    friend bool operator==(const Color&, const Color&) = default;
};

// Alpha is blended like the colours, and the share is clamped in each channel.
inline Color Lerp(Color from, Color to, float t) {
    return {Lerp(from.r, to.r, t), Lerp(from.g, to.g, t), Lerp(from.b, to.b, t), Lerp(from.a, to.a, t)};
}
