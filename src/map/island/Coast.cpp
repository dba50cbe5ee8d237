#include "map/island/Coast.h"

#include <array>
#include <numbers>

namespace {

constexpr int pointCount = 72;
constexpr float fullTurn = 2 * std::numbers::pi_v<float>;

// Rounder than a rectangle, fuller than an ellipse: room for the levels in its corners.
float RadiusOfBody(Vec2 half, float angle) {
    constexpr float fullness = 2.7f;
    const float across = std::pow(std::abs(std::cos(angle)) / half.x, fullness);
    const float up = std::pow(std::abs(std::sin(angle)) / half.y, fullness);
    return std::pow(across + up, -1 / fullness);
}

}  // namespace

float Chance::Between(float low, float high) {
    state = state * 1664525u + 1013904223u;
    return low + (high - low) * static_cast<float>(state >> 8) / static_cast<float>(1u << 24);
}

std::vector<CoastPoint> MakeCoast(Vec2 size, int seed) {
    Chance chance(seed);
    std::array<float, 4> turns;
    for (float& turn : turns) turn = chance.Between(0, fullTurn);

    std::vector<CoastPoint> coast(pointCount);
    for (int i = 0; i < pointCount; ++i) {
        const float angle = fullTurn * static_cast<float>(i) / pointCount;
        float waves = 1;
        for (std::size_t k = 0; k < turns.size(); ++k) {
            const auto bays = static_cast<float>(k + 2);
            waves += 0.085f / (bays - 0.6f) * std::sin(bays * angle + turns[k]);
        }
        coast[i].place = Vec2{std::cos(angle), std::sin(angle)} * (RadiusOfBody(size * 0.5f, angle) * waves);
    }
    for (int i = 0; i < pointCount; ++i) {
        const Vec2 along = coast[(i + 1) % pointCount].place - coast[(i + pointCount - 1) % pointCount].place;
        coast[i].outward = Vec2{along.y, -along.x} / along.Length();
    }
    return coast;
}

bool IsWithin(const std::vector<CoastPoint>& coast, Vec2 place) {
    bool isWithin = false;
    Vec2 last = coast.back().place;
    for (const CoastPoint& point : coast) {
        const Vec2 next = point.place;
        const bool crosses = (next.y > place.y) != (last.y > place.y);
        if (crosses && place.x < Lerp(last.x, next.x, (place.y - last.y) / (next.y - last.y))) isWithin = !isWithin;
        last = next;
    }
    return isWithin;
}

Rect RectangleWithin(const std::vector<CoastPoint>& coast) {
    constexpr float margin = 20;
    constexpr float longest = 2000;
    Rect largest;
    for (const CoastPoint& corner : coast) {
        const float height = std::abs(corner.place.y) - margin;
        float left = -longest, right = longest;
        for (const CoastPoint& point : coast) {
            if (std::abs(point.place.y) > height + margin) continue;
            (point.place.x < 0 ? left : right) =
                point.place.x < 0 ? std::max(left, point.place.x) : std::min(right, point.place.x);
        }
        const Rect found{{left + margin, -height}, {right - margin, height}};
        const Vec2 room = found.Size();
        const bool isLarger = room.x * room.y > largest.Size().x * largest.Size().y;
        if (height > 0 && left < -margin && right > margin && isLarger) largest = found;
    }
    return largest;
}
