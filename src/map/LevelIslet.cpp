#include "map/LevelIslet.h"

#include <algorithm>

#include "engine/draw/UiFrame.h"
#include "map/LevelScenery.h"
#include "play/board/BoardLayout.h"
#include "play/board/LevelView.h"

static const Registered<LevelIslet> registered("LevelIslet");

namespace {

constexpr Rect outline{{-392, -74}, {392, 450}};  // around the middle of its waterline
constexpr float air = 58;                         // from the cells, and the board's edge lies in it
constexpr float smallest = 0.5f;

// In the scenery, whose middle is the screen's.
constexpr float horizon = 30;
constexpr float thirdWave = -300;
constexpr float writtenWord = -385;

}  // namespace

void LevelIslet::Describe(Class<LevelIslet>& c) {
    c.Field("mirror", &LevelIslet::mirror);
    c.Field("sand", &LevelIslet::sand);
    c.Field("turf", &LevelIslet::turf);
    c.Field("landmark", &LevelIslet::landmark);
    c.Field("plants", &LevelIslet::plants);
}

// The board's columns and rows, with what lies beside and below it as one more at each side.
LevelIslet::Berth LevelIslet::FindBerth(const PuzzleGrid& grid) const {
    static constexpr int columns = PuzzleGrid::columns, rows = PuzzleGrid::rows;
    const LevelView& level = *LevelView::Current();
    const UiFrame* frame = Host().GetInParents<UiFrame>();
    const float edge = frame ? frame->Size().x / 2 : 540;
    const Vec2 half{BoardLayout::cellSize / 2, BoardLayout::cellSize / 2};
    const Vec2 corner = level.Host().Parent()->ToLocal(level.ToWorld({0, 0})) - half;
    const auto across = [&](int line) {
        if (line < 0) return -edge;
        return line > columns ? edge : corner.x + BoardLayout::cellSize * static_cast<float>(line);
    };
    const auto upwards = [&](int line) {
        return line < 0 ? writtenWord : corner.y + BoardLayout::cellSize * static_cast<float>(line);
    };
    const auto isFree = [&grid](GridVector from, GridVector to) {
        for (int y = std::max(from.y, 0); y < to.y; ++y) {
            for (int x = std::max(from.x, 0); x < std::min(to.x, columns); ++x) {
                if (grid.GetPlaceHolder({x, y}).HoldsTiles()) return false;
            }
        }
        return true;
    };
    // Of equal ones the lowest at the right.
    Berth best;
    for (int left = -1; left <= columns; ++left) {
        for (int right = left + 1; right <= columns + 1; ++right) {
            for (int low = rows - 1; low >= -1; --low) {
                for (int high = low + 1; high <= rows && isFree({left, low}, {right, high}); ++high) {
                    const Rect water{{across(left) + air, upwards(low) + air},
                                     {across(right) - air, upwards(high) - air}};
                    const float scale =
                        std::min({1.0f, water.Size().x / outline.Size().x, water.Size().y / outline.Size().y});
                    const float lowest = water.min.y - outline.min.y * scale;
                    if (scale < best.scale || lowest > horizon) continue;
                    const float highest = std::max(lowest, std::min(horizon, water.max.y - outline.max.y * scale));
                    best = {{water.Center().x, std::clamp(thirdWave, lowest, highest)}, scale};
                }
            }
        }
    }
    return best;
}

bool LevelIslet::Settle(const PuzzleGrid& grid) {
    const Berth berth = FindBerth(grid);
    Host().SetActive(berth.scale >= smallest);
    Host().SetPosition(berth.place);
    Host().SetScale(berth.scale);
    return Host().IsActiveSelf();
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
    const float side = picture ? std::min(tallestPlant, std::max(picture->size.x, picture->size.y)) : tallestPlant;
    for (const auto& each : plants) each->ShowWithin(plant, side);
}
