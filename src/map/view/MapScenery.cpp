/*
 * Draws the pictures that lie in the sea beside one map's islands. At the start it takes the
 * camera and the map's own list from the parent CurrentMapViewManager; each draw then skips what
 * lies well outside the seen part and rocks the rest.
 */
#include "map/view/MapScenery.h"

#include <ranges>

#include "engine/time/Clock.h"
#include "map/PinchPan.h"
#include "map/Stamp.h"
#include "map/view/CurrentMapViewManager.h"

REGISTER(MapScenery);

void MapScenery::Describe(Class<MapScenery>& c) { c.Include<Drawable>(); }

void MapScenery::OnStart() {
    const auto* map = Host().GetInParents<CurrentMapViewManager>();
    camera = map->camera.Get();
    const auto& drawn = map->layout->scenery;
    // Map numbers count from 1, and a map beyond the list takes the last entry: with 3 entries,
    // map 5 gets index min(5, 3) - 1 = 2.
    if (!drawn.empty()) things = drawn[std::min<std::size_t>(map->mapNumber, drawn.size()) - 1];
}

const Affine& MapScenery::Place() const { return camera ? camera->world->WorldTransform() : Host().WorldTransform(); }

// What stands lower stands in front.
void MapScenery::Draw(Batcher& batcher) {
    if (!camera) return;
    constexpr float reach = 260;
    const Rect seen = Bounds();
    // Wrapped each hour, since a float of a large clock value would be too coarse for a smooth
    // sine.
    const auto time = static_cast<float>(std::fmod(Clock::Now(), 3600.0));
    for (const Scenery& thing : std::views::reverse(things)) {
        if (thing.position.y < seen.min.y - reach || thing.position.y > seen.max.y + reach) continue;
        const float bob = std::sin(time * 1.1f + thing.position.y * 0.01f);
        // A negative scale mirrors the picture sideways but keeps it upright: -0.5 gives {-0.5,
        // 0.5}.
        Stamp(batcher, thing.image, thing.position + Vec2{0, 4 * bob}, {thing.scale, std::abs(thing.scale)});
    }
}

Rect MapScenery::Bounds() { return camera ? camera->Seen() : Rect{}; }
