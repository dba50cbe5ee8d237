/*
 * Paints the water in the part of the map that the camera sees, and two layers of waves over it.
 * Draw lays down small rectangles, coloured by their height on the map, and then calls DrawWaves
 * once for each layer. No wave is stored: the number of its cell and of its layer seeds its place
 * and size, and the offsets of the animator shift, fade and bob it. OnCreate has to find the
 * camera first, as Place, Bounds and DrawWaves all read it.
 */
#include "map/sea/MapSea.h"

#include <array>

#include "engine/animation/Noise.h"
#include "engine/draw/Texture.h"

#include "map/PinchPan.h"
#include "map/Stamp.h"
#include "map/island/Coast.h"
#include "map/sea/WaterTextureAnimator.h"

REGISTER(MapSea);

namespace {

constexpr float stretch = 2600;  // of the way, from one colour to the next
constexpr Vec2 cell{440, 250};   // each has a wave of its own

// Height 3900 gives place 1.5, halfway between the second and the third colour. Below zero the
// first colour stays, and from 13000 to 15600 the sixth blends back into the first, so the row of
// colours repeats without a jump.
Color WaterAt(float height) {
    static const std::array<Color, 6> waters{Color::FromHex(0x3cbcc4), Color::FromHex(0x2f9fd0),
                                             Color::FromHex(0x3c7fd2), Color::FromHex(0x4a6fcb),
                                             Color::FromHex(0x3a8fd0), Color::FromHex(0x33b0c8)};
    const float place = std::max(0.0f, height / stretch);
    const auto from = static_cast<std::size_t>(place);
    return Lerp(waters[from % waters.size()], waters[(from + 1) % waters.size()], place - std::floor(place));
}

}  // namespace

void MapSea::Describe(Class<MapSea>& c) { c.Include<Drawable>(); }

void MapSea::OnCreate() {
    camera = Host().GetInParents<PinchPan>();
    water = Host().Get<WaterTextureAnimator>();
}

const Affine& MapSea::Place() const { return camera->world->WorldTransform(); }

void MapSea::Draw(Batcher& batcher) {
    const Rect seen = Bounds();
    constexpr int rows = 16, columns = 3;  // small areas: where land covers one it isn't painted
    const Vec2 step{seen.Size().x / columns, seen.Size().y / rows};
    for (int i = 0; i < rows * columns; ++i) {
        const Vec2 corner = seen.min + step * Vec2{static_cast<float>(i % columns), static_cast<float>(i / columns)};
        // The colour is taken at both edges of the rectangle, so that it runs on into the next row
        // without a visible step.
        batcher.Rectangle(Texture::White(), {corner, corner + step}, {{0.5f, 0.5f}, {0.5f, 0.5f}}, WaterAt(corner.y),
                          WaterAt(corner.y + step.y));
    }
    // Without an animator the offsets are zero and the waves stand still.
    DrawWaves(batcher, 1, water ? water->waves1 : Vec2{});
    DrawWaves(batcher, 2, water ? water->waves2 : Vec2{});
}

void MapSea::DrawWaves(Batcher& batcher, int seed, Vec2 drift) const {
    static const Image wave("waveLine");
    const Rect seen = camera->Seen();
    const Vec2 fading = water ? water->distortion1 : Vec2{};
    const Vec2 bobbing = water ? water->distortion2 : Vec2{};
    // Rounds down also below zero, where a plain cast would give the cells on both sides of zero
    // the same number.
    const auto cellOf = [](float place, float size) { return static_cast<int>(std::floor(place / size)); };
    // The cells move along with the drift, so it is taken off before they are counted. One more
    // cell is drawn before the first, for waves that reach into view from there.
    for (int row = cellOf(seen.min.y - drift.y, cell.y) - 1; row <= cellOf(seen.max.y - drift.y, cell.y); ++row) {
        for (int column = cellOf(seen.min.x - drift.x, cell.x) - 1; column <= cellOf(seen.max.x - drift.x, cell.x);
             ++column) {
            // The same seed in each frame keeps a wave where it is. The order in which values are
            // drawn from it matters, too: another one in between would move or resize the waves.
            Chance chance(column * 7349 + row * 9151 + seed);
            const Vec2 corner{static_cast<float>(column) * cell.x, static_cast<float>(row) * cell.y};
            const Vec2 place = drift + corner + Vec2{chance.Between(0, cell.x), chance.Between(0, cell.y)};
            const Vec2 first = place / 700 + fading;
            const Vec2 second = place / 480 + bobbing;
            // Noise of 0.5 gives a strength of 0.35 and an opacity of 0.175. Below about 0.31 the
            // wave is left out.
            const float strength = std::max(0.0f, Noise(first.x, first.y) * 1.5f - 0.4f);
            const float size = chance.Between(0.55f, 1.15f);
            if (strength < 0.06f) continue;  // nobody sees it
            Stamp(batcher, wave, place + Vec2{0, 34 * Noise(second.x, second.y)}, {size, size * 0.9f},
                  Color{1, 1, 1, 0.5f * strength});
        }
    }
}

Rect MapSea::Bounds() { return camera->Seen(); }
