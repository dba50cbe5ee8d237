/*
 * Draws the jelly of the cells in two passes, DrawBeds and DrawDrops, both with the pose that
 * PoseOf works out. How many layers a cell has is read from the grid at drawing time; kept here
 * for each cell is how long ago it was hit, landed on or cracked. Hit, IceBroke and TileLands set
 * these ages, and Advance lets them grow until they pass the length of their motion.
 */
#include "play/board/JellyView.h"

#include <cmath>
#include <numbers>
#include <utility>

#include "board/grid/PuzzleGrid.h"
#include "core/tween/Easing.h"
#include "engine/base/Random.h"
#include "play/board/BoardLayout.h"

namespace {

constexpr float squashSeconds = 0.25f;
constexpr float slipSeconds = 0.35f;  // of a drop
constexpr float clearSeconds = 0.6f;  // of all that is left
constexpr float secondsBetweenGlints = 4;
constexpr float glintSeconds = 0.6f;

// The last layer is already gone from the grid, so a bare cell is drawn only while its hit is
// fresh. Ages start at 10 seconds, which keeps cells that were never hit out of this.
bool IsLeaving(const PlaceHolder& cell, float hitAge) { return cell.jellyTiers == 0 && hitAge < clearSeconds; }

}  // namespace

void JellyView::Hit(const PlaceHolder& cell) {
    Motion& motion = motions[BoardLayout::IndexOf(cell.gridCoord)];
    motion.hitAge = 0;
    motion.awaitsTile = true;
}

void JellyView::IceBroke(const PlaceHolder& cell) { motions[BoardLayout::IndexOf(cell.gridCoord)].crackAge = 0; }

void JellyView::TileLands(GridVector cell, float delay) {
    Motion& motion = motions[BoardLayout::IndexOf(cell)];
    // The age starts below zero and PoseOf waits until it is positive, so a delay of 0.2 makes the
    // jelly wobble 0.2 seconds from now. Clearing the flag keeps later tiles from starting it
    // again.
    if (std::exchange(motion.awaitsTile, false)) motion.landAge = -delay;
}

void JellyView::Advance(float seconds, const PuzzleGrid& grid) {
    for (Motion& motion : motions) {
        motion.hitAge += seconds;
        motion.landAge += seconds;
        motion.crackAge += seconds;
    }
    glintAge += seconds;
    if (glintAge < secondsBetweenGlints) return;
    glintAge = 0;
    const auto cells = grid.Board();
    // Walks round from a random cell to the first with jelly. If no cell has any, the next try
    // comes four seconds later.
    const auto first = static_cast<std::size_t>(Random::Below(static_cast<int>(cells.size())));
    for (std::size_t i = 0; i < cells.size(); ++i) {
        const PlaceHolder& cell = cells[(first + i) % cells.size()];
        if (cell.jellyTiers > 0) {
            glintCell = cell.gridCoord;
            return;
        }
    }
}

// Pressed flat, and up again.
Affine JellyView::PoseOf(const PlaceHolder& cell) {
    const Motion& motion = motions[BoardLayout::IndexOf(cell.gridCoord)];
    Vec2 scale{1, 1};
    if (motion.hitAge < squashSeconds) {
        // At half time the sine is 1, so the jelly is 1.05 wide and 0.9 high; it starts and ends
        // at its plain size.
        const float squash = 0.1f * std::sin(motion.hitAge / squashSeconds * std::numbers::pi_v<float>);
        scale = {1 + 0.5f * squash, 1 - squash};
    }
    if (motion.landAge > 0 && motion.landAge < 0.6f) {
        const float wobble = 0.07f * std::sin(motion.landAge * 22) * (1 - motion.landAge / 0.6f);
        scale = scale * Vec2{1 + wobble, 1 - wobble};
    }
    // This curve first goes a little the other way, so the jelly swells before it shrinks to
    // nothing.
    if (IsLeaving(cell, motion.hitAge))
        scale = scale * Eased(Ease::easeInBack, 1.0f, 0.0f, motion.hitAge / clearSeconds);
    return Affine::Make(BoardLayout::PlaceOf(cell.gridCoord), 0, scale);
}

void JellyView::Draw(Painter& painter, const Image& image, const Affine& pose, float light, float alpha) {
    picture.image = image;
    painter.Draw(picture, pose, {light, light, light, alpha});
}

void JellyView::DrawBeds(Painter& painter, const PuzzleGrid& grid, std::span<const float> lights) {
    static const Image thin("jelly1"), thick("jelly2");
    for (const PlaceHolder& cell : grid.Board()) {
        const Motion& motion = motions[BoardLayout::IndexOf(cell.gridCoord)];
        const float light = lights[BoardLayout::IndexOf(cell.gridCoord)];
        const bool isThere = cell.jellyTiers > 0 || IsLeaving(cell, motion.hitAge);
        // A cracking cell is left to DrawDrops, which shows the broken ice in place of the jelly.
        if (!isThere || cell.IsInIce() || motion.crackAge < secondsToCrack) continue;
        Draw(painter, cell.jellyTiers > 1 ? thick : thin, PoseOf(cell), light);
        DrawGlint(painter, cell, light);
    }
}

// One at a time.
void JellyView::DrawGlint(Painter& painter, const PlaceHolder& cell, float light) {
    gleam.share = glintAge / glintSeconds;
    if (cell.gridCoord == glintCell && gleam.share < 1) painter.Draw(gleam, PoseOf(cell), Color{}.WithAlpha(light));
}

// The upper one goes first.
void JellyView::DrawDrops(Painter& painter, const PuzzleGrid& grid, std::span<const float> lights) {
    static const Image low("jellyDropLow"), high("jellyDropHigh"), ice("jellyInIce"), cracks("iceCracks");
    for (const PlaceHolder& cell : grid.Board()) {
        const Motion& motion = motions[BoardLayout::IndexOf(cell.gridCoord)];
        const float light = lights[BoardLayout::IndexOf(cell.gridCoord)];
        const Affine pose = PoseOf(cell);
        if (motion.crackAge < secondsToCrack) {
            Draw(painter, ice, pose, light);
            Draw(painter, cracks, pose, light);
            continue;
        }
        if (cell.IsInIce()) continue;
        if (cell.jellyTiers > 0 || IsLeaving(cell, motion.hitAge)) Draw(painter, low, pose, light);
        if (cell.jellyTiers > 1) Draw(painter, high, pose, light);
        // One layer left and a fresh hit mean that the upper drop has just gone. Halfway it has
        // moved by 11 and -9, and its alpha is 0.75.
        if (cell.jellyTiers == 1 && motion.hitAge < slipSeconds) {
            const float share = motion.hitAge / slipSeconds;
            const Affine way = Affine::Make({22 * share, 12 * share - 60 * share * share}, -30 * share, {1, 1});
            Draw(painter, high, pose * way, light, 1 - share * share);
        }
    }
}
