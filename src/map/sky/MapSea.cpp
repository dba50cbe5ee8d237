/*
 * Paints the water in view as six bands coloured by their height on the map, and over them one
 * wave for each cell of a grid. A wave fades in, slides to the side and fades out again. None is
 * stored: the cell seeds its place, size and pace, and the clock tells its age. OnCreate has to
 * find the camera before anything is drawn or measured.
 */
#include "map/sky/MapSea.h"

#include <array>
#include <numbers>

#include "engine/draw/Texture.h"
#include "engine/time/Clock.h"
#include "map/Stamp.h"
#include "map/island/Coast.h"
#include "map/view/PinchPan.h"

static const Registered<MapSea> registered("MapSea");

namespace {

constexpr float stretch = 2600;  // of the way, from one colour to the next
constexpr Vec2 cell{330, 170};   // each has a wave of its own

// Height 6500 gives place 2.5, halfway between the third and the fourth colour. After the sixth
// the first follows again, and what lies below zero has the first colour.
Color WaterAt(float height) {
    static const std::array<Color, 6> waters{Color::FromHex(0x3cbcc4), Color::FromHex(0x2f9fd0),
                                             Color::FromHex(0x3c7fd2), Color::FromHex(0x4a6fcb),
                                             Color::FromHex(0x3a8fd0), Color::FromHex(0x33b0c8)};
    const float place = std::max(0.0f, height / stretch);
    const auto from = static_cast<std::size_t>(place);
    return Lerp(waters[from % waters.size()], waters[(from + 1) % waters.size()], place - std::floor(place));
}

void DrawWave(Batcher& batcher, int column, int row, float time) {
    static const Image wave("waveLine");
    // Seeded by the cell alone, so that the wave is the same one in the next frame. The values
    // have to be drawn in a fixed order, or place, size and pace would change.
    Chance chance(column * 7349 + row * 9151);
    const Vec2 corner{static_cast<float>(column) * cell.x, static_cast<float>(row) * cell.y};
    const Vec2 place = corner + Vec2{chance.Between(0, cell.x), chance.Between(0, cell.y)};
    const float size = chance.Between(0.55f, 1.15f);
    // At a pace of 0.1 and a start of 0.25, second 10 gives 1.25 and so an age of 0.25. The
    // strength is then about 0.3, and the wave is 22.5 left of its place. At ages 0 and 1 it is
    // invisible, which hides the jump back.
    const float age = std::fmod(time * chance.Between(0.09f, 0.16f) + chance.Between(0, 1), 1.0f);
    const float strength = 0.42f * std::sin(age * std::numbers::pi_v<float>);
    Stamp(batcher, wave, place + Vec2{(age - 0.5f) * 90, 0}, {size, size * 0.9f}, Color{1, 1, 1, strength});
}

}  // namespace

void MapSea::Describe(Class<MapSea>& c) { c.Include<Drawable>(); }

void MapSea::OnCreate() { camera = Host().GetInParents<PinchPan>(); }

const Affine& MapSea::Place() const { return camera->world->WorldTransform(); }

void MapSea::Draw(Batcher& batcher) {
    const Rect seen = Bounds();
    constexpr int bands = 6;
    const float step = seen.Size().y / bands;
    for (int i = 0; i < bands; ++i) {
        const float foot = seen.min.y + step * static_cast<float>(i);
        batcher.Rectangle(Texture::White(), {{seen.min.x, foot}, {seen.max.x, foot + step}},
                          {{0.5f, 0.5f}, {0.5f, 0.5f}}, WaterAt(foot), WaterAt(foot + step));
    }
    // Kept below an hour, as a float loses its fine steps when it grows large.
    const auto time = static_cast<float>(std::fmod(Clock::Now(), 3600.0));
    const auto cellOf = [](float place, float size) { return static_cast<int>(std::floor(place / size)); };
    // Starts one cell early, since a wave from there can reach into view.
    for (int row = cellOf(seen.min.y, cell.y) - 1; row <= cellOf(seen.max.y, cell.y); ++row) {
        for (int column = cellOf(seen.min.x, cell.x) - 1; column <= cellOf(seen.max.x, cell.x); ++column) {
            DrawWave(batcher, column, row, time);
        }
    }
}

Rect MapSea::Bounds() { return camera->Seen(); }
