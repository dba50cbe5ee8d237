/*
 * Finds the largest stretch of open water around the board's tiles and puts an island there.
 * Settle turns the board's corner into the coordinates of the islet's parent, FindBerth goes
 * through the free rectangles of cells, and FindBerthIn fits the outline into each. The winning
 * berth becomes the object's position and scale, which Outline reads back for the scenery. Paint
 * doesn't depend on this and may run before it, as in LevelScenery::Show.
 */
#include "map/LevelIslet.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/UiFrame.h"
#include "map/LevelScenery.h"
#include "play/board/BoardLayout.h"
#include "play/board/LevelView.h"

REGISTER(LevelIslet);

namespace {

constexpr Rect outline{{-392, -74}, {392, 450}};  // around the middle of its waterline
constexpr float air = 44;                         // from the cells, and the board's edge lies in it
// Below this the islet is hidden: at 0.4 the outline is about 314 by 210, so with the air the
// water must measure about 402 by 298.
constexpr float smallest = 0.4f;

// In the scenery, whose middle is the screen's.
constexpr float horizon = 30;
constexpr float thirdWave = -300;
constexpr float besideTheSun = 130;
constexpr float writtenWord = -460;

struct Berth {
    Vec2 place;
    float scale = 0;
};

// As large as the water allows, on the third wave or near it. None above the horizon.
Berth FindBerthIn(const Rect& water) {
    // Water of 480 by 700 leaves room for 392 by 612, so the width decides: 392 / 784 gives a
    // scale of 0.5. Water narrower than the air at both sides gives a negative scale, which loses
    // against the empty berth.
    const Vec2 room = water.Size() - Vec2{air, air} * 2;
    const float scale = std::min({1.0f, room.x / outline.Size().x, room.y / outline.Size().y});
    const float lowest = water.min.y + air - outline.min.y * scale;
    const float highest = std::min(horizon, water.max.y - air - outline.max.y * scale);
    if (lowest > horizon) return {};
    const float reach = std::max(0.0f, (room.x - outline.Size().x * scale) / 2);
    const float x = std::clamp(besideTheSun, water.Center().x - reach, water.Center().x + reach);
    // Where the height decides the scale, lowest and highest are equal but for rounding; std::max
    // keeps the bounds in order, as std::clamp requires.
    return {{x, std::clamp(thirdWave, lowest, std::max(lowest, highest))}, scale};
}

bool IsBetter(const Berth& one, const Berth& other) {
    const auto wayToSun = [](const Berth& berth) { return std::abs(berth.place.x - besideTheSun); };
    return one.scale != other.scale ? one.scale > other.scale : wayToSun(one) <= wayToSun(other);
}

// The board's columns and rows, with what lies beside and below it as one more at each side.
class Waters {
  public:
    Waters(const PuzzleGrid& newGrid, Vec2 boardCorner, float screenEdge)
        : grid(newGrid), corner(boardCorner), edge(screenEdge) {}

    bool AreFree(GridVector from, GridVector to) const {
        for (int y = std::max(from.y, 0); y < to.y; ++y) {
            for (int x = std::max(from.x, 0); x < std::min<int>(to.x, PuzzleGrid::columns); ++x) {
                if (grid.GetPlaceHolder({x, y}).HoldsTiles()) return false;
            }
        }
        return true;
    }
    Rect Between(GridVector from, GridVector to) const { return {PlaceOf(from), PlaceOf(to)}; }

  private:
    // The lines -1 and columns + 1 stand for the screen's edges, and copysign picks the side. A
    // row below 0 ends at the written word, not one cell further down.
    Vec2 PlaceOf(GridVector line) const {
        const Vec2 onBoard =
            corner + Vec2{static_cast<float>(line.x), static_cast<float>(line.y)} * BoardLayout::cellSize;
        const bool isBeside = line.x < 0 || line.x > PuzzleGrid::columns;
        return {isBeside ? std::copysign(edge, onBoard.x) : onBoard.x, line.y < 0 ? writtenWord : onBoard.y};
    }

    // Borrowed: Settle may be given a temporary grid, so a Waters must not outlive that call.
    const PuzzleGrid& grid;
    Vec2 corner;
    float edge;
};

// Of equally large ones the lowest beside the sun.
Berth FindBerth(const Waters& waters) {
    Berth best;
    for (int left = -1; left <= PuzzleGrid::columns; ++left) {
        for (int right = left + 1; right <= PuzzleGrid::columns + 1; ++right) {
            for (int low = PuzzleGrid::rows - 1; low >= -1; --low) {
                for (int high = low + 1; high <= PuzzleGrid::rows; ++high) {
                    // A higher rectangle would hold the same taken cell, so the search goes on
                    // with the next low line.
                    if (!waters.AreFree({left, low}, {right, high})) break;
                    const Berth berth = FindBerthIn(waters.Between({left, low}, {right, high}));
                    if (IsBetter(berth, best)) best = berth;
                }
            }
        }
    }
    return best;
}

}  // namespace

void LevelIslet::Describe(Class<LevelIslet>& c) {
    c.Field("mirror", &LevelIslet::mirror);
    c.Field("sand", &LevelIslet::sand);
    c.Field("turf", &LevelIslet::turf);
    c.Field("landmark", &LevelIslet::landmark);
    c.Field("plants", &LevelIslet::plants);
}

bool LevelIslet::Settle(const PuzzleGrid& grid) {
    // The caller makes sure that there is a view, as SettleIslet does.
    const LevelView& level = *LevelView::Current();
    const Vec2 halfCell{BoardLayout::cellSize / 2, BoardLayout::cellSize / 2};
    const Vec2 firstCell = level.Host().ToWorld(level.PlaceOfBoard(grid) + BoardLayout::PlaceOf({0, 0}));
    const Vec2 corner = level.Host().Parent()->ToLocal(firstCell) - halfCell;
    const UiFrame* frame = Host().GetInParents<UiFrame>();
    const Berth berth = FindBerth({grid, corner, frame ? frame->Size().x / 2 : 540});
    Host().SetActive(berth.scale >= smallest);
    Host().SetPosition(berth.place);
    Host().SetScale(berth.scale);
    return Host().IsActiveSelf();
}

Rect LevelIslet::Outline() const {
    const Vec2 place = Host().Position();
    const float scale = Host().Scale().x;
    return {place + outline.min * scale, place + outline.max * scale};
}

void LevelIslet::Paint(const SceneryColors& colors, Image newLandmark) {
    constexpr float landmarkSide = 459;
    constexpr float tallestPlant = 190;
    sand->color = colors.sand[0];
    turf->SetGradient(colors.turf[0], Lerp(colors.turf[0], colors.turf[1], 0.4f));
    landmark->ShowWithin(newLandmark, landmarkSide);
    mirror->ShowWithin(newLandmark, landmarkSide);
    mirror->color = colors.sea[2].WithAlpha(0.3f);
    const Image plant = colors.plant.IsPlain() ? Image("palm") : colors.plant;
    const Picture* picture = plant.Get();
    // A picture smaller than 190 keeps its own longer side: 120 by 150 gives 150, 300 by 260 gives
    // 190.
    const float side = picture ? std::min(tallestPlant, std::max(picture->size.x, picture->size.y)) : tallestPlant;
    for (const auto& each : plants) each->ShowWithin(plant, side);
}
