/*
 * Passes two kinds of waves over the tiles, using only where each tile is at the moment. Rings
 * punch the tiles at a growing distance from a center, and a breeze leans them while the board
 * rests. Advance needs a call in each frame, also when the board isn't resting, as that is what
 * sets the breeze back.
 */
#include "play/board/TileWaves.h"

#include <cmath>

#include "play/board/BoardLayout.h"
#include "play/board/TileView.h"

void TileWaves::Advance(float seconds, std::span<TileView> tiles, bool isResting) {
    AdvanceRings(seconds, tiles);
    restAge = isResting ? restAge + seconds : 0;
    LetBreezePass(tiles);
}

void TileWaves::AdvanceRings(float seconds, std::span<TileView> tiles) {
    constexpr float secondsBetween = 0.05f;
    constexpr int last = 11;
    for (Rings& around : rings) {
        around.age += seconds;
        // A loop, because a long frame may have to send out several rings. Ring 1 is due at an age
        // of 0 and ring 11 at 0.5 seconds; a delay is a negative age.
        for (; around.next <= last && around.age >= secondsBetween * static_cast<float>(around.next - 1);
             ++around.next) {
            for (TileView& tile : tiles) {
                const Vec2 away = tile.motion.Place() - BoardLayout::PlaceOf(around.center);
                const float distance = away.Length() / BoardLayout::cellSize;
                if (std::abs(distance - static_cast<float>(around.next)) < 0.5f) tile.Punch();
            }
        }
    }
    std::erase_if(rings, [](const Rings& around) { return around.next > last; });
}

// From the lower left.
void TileWaves::LetBreezePass(std::span<TileView> tiles) const {
    constexpr float secondsBetween = 6, secondsBefore = 2;
    constexpr float speed = 11, width = 1.6f;  // in cells
    // Runs from -22 to 44 cells in each 6 seconds and passes 0 after 2.
    const float front = (std::fmod(restAge, secondsBetween) - secondsBefore) * speed;
    for (TileView& tile : tiles) {
        const Vec2 place = tile.motion.Place();
        const float distance = (front - (place.x + place.y) / BoardLayout::cellSize - 7) / width;
        // A bell curve: 1 at the front itself, about 0.37 at 1.6 cells from it along this scale.
        tile.Lean(std::exp(-distance * distance));
    }
}
