/*
 * Draws clouds with their shadows and flocks of gulls over the part of the map in view. The map is
 * cut into rows of 900: each has one cloud, and each even row a flock as well. Nothing that moves
 * is stored, as the row seeds the chances and the clock does the rest. The camera found in
 * OnCreate gives both the transform and the bounds.
 */
#include "map/sky/MapSky.h"

#include "engine/time/Clock.h"
#include "map/MapLayout.h"
#include "map/Stamp.h"
#include "map/island/Coast.h"
#include "map/view/PinchPan.h"

static const Registered<MapSky> registered("MapSky");

namespace {

constexpr float rowHeight = 900;

// To and fro beside the islands, so that no level hides below it for long.
void DrawCloud(Batcher& batcher, int row, float time) {
    static const Image cloud("cloudLarge");
    static const Image shadow("cloudShadow");
    Chance chance(row * 31 + 5);
    // Even rows have their cloud on the left, mirrored, odd ones on the right. Its middle sways
    // between 70 inside the edge of the map and 190 outside.
    const float side = row % 2 == 0 ? -1 : 1;
    const float sway = std::sin(time * chance.Between(0.03f, 0.06f) + chance.Between(0, 6));
    const Vec2 place{side * (MapLayout::MAP_WIDTH * 0.5f + 60 + 130 * sway),
                     rowHeight * (static_cast<float>(row) + chance.Between(0.2f, 0.8f))};
    const float size = chance.Between(1.1f, 1.6f);
    Stamp(batcher, shadow, place + Vec2{-30, -190}, {size, size}, Color{1, 1, 1, 0.8f});
    Stamp(batcher, cloud, place, {size * side, size}, Color{1, 1, 1, 0.92f});
}

// Three that cross the map side by side.
void DrawFlock(Batcher& batcher, int row, float time) {
    static const Image gull("mapGull");
    Chance chance(row * 53 + 11);
    constexpr float way = 4400;
    // At speed 100 and a start of 400, second 50 gives 5400, which wraps to 1000 and so to -1200.
    // The way runs from -2200 to 2200, and the flock begins again on the left.
    const float along = std::fmod(time * chance.Between(70, 110) + chance.Between(0, way), way) - way * 0.5f;
    const float height = rowHeight * (static_cast<float>(row) + chance.Between(0, 1)) + along * 0.12f;
    for (int i = 0; i < 3; ++i) {
        const auto place = static_cast<float>(i);
        // Only the height of the picture changes, between 0.44 and 1 of its size, which looks like
        // beating wings. Bird and row shift the beat, so that they don't flap as one.
        const float flap = 0.72f + 0.28f * std::sin(time * 7 + place * 1.7f + static_cast<float>(row));
        Stamp(batcher, gull, {along - place * 76, height + (i == 1 ? 52.0f : place * 8)}, {0.72f, 0.72f * flap});
    }
}

}  // namespace

void MapSky::Describe(Class<MapSky>& c) { c.Include<Drawable>(); }

void MapSky::OnCreate() { camera = Host().GetInParents<PinchPan>(); }

const Affine& MapSky::Place() const { return camera->world->WorldTransform(); }

void MapSky::Draw(Batcher& batcher) {
    const Rect seen = Bounds();
    const auto time = static_cast<float>(std::fmod(Clock::Now(), 3600.0));
    // One row more at each end: a shadow lies 190 off its cloud, and a flock strays up to 264 from
    // its height on the way across.
    const int first = static_cast<int>(std::floor(seen.min.y / rowHeight)) - 1;
    const int last = static_cast<int>(std::floor(seen.max.y / rowHeight)) + 1;
    for (int row = first; row <= last; ++row) {
        DrawCloud(batcher, row, time);
        if (row % 2 == 0) DrawFlock(batcher, row, time);
    }
}

Rect MapSky::Bounds() { return camera->Seen(); }
