/*
 * Finds large rectangles that lie wholly on land. FindOpaqueAreas starts with the bounds of the
 * coast, and Collect takes the largest rectangle in an area and searches the four parts around it
 * in the same way. WidestWithin answers the question underneath: how wide a strip of given height
 * can be without touching the shore.
 */
#include "map/island/OpaqueAreas.h"

namespace {

float ExtentOf(const Rect& area) { return area.Size().x * area.Size().y; }

// The widest part of an area that lies on the land over its whole height.
Rect WidestWithin(const Coast& coast, const Rect& area) {
    constexpr float margin = 20;
    std::vector<std::pair<float, float>> shores;  // from left to right, where the coast runs
    for (const std::vector<CoastPoint>& line : coast) {
        // Starting from the last point closes the line, so the side between its end and its
        // beginning counts as shore too.
        Vec2 from = line.back().place;
        for (const auto& [to, outward] : line) {
            const bool isBeside = std::max(from.y, to.y) < area.min.y || std::min(from.y, to.y) > area.max.y;
            if (!isBeside) shores.push_back(std::minmax(from.x, to.x));
            from = to;
        }
    }
    // A shore just beyond the right edge, so that the last gap is examined like the others and
    // ends at the edge.
    shores.emplace_back(area.max.x + margin, area.max.x + margin);
    std::ranges::sort(shores);
    Rect widest;
    float reached = area.min.x - margin;
    for (const auto& [left, right] : shores) {
        const float end = std::min(left - margin, area.max.x);
        const Rect found{{reached + margin, area.min.y}, {end, area.max.y}};
        // No shore crosses the gap, so its centre tells for all of it whether it is land or water.
        // Shores at 100 to 140 and 500 to 520 leave the gap from 160 to 480.
        if (found.Size().x > widest.Size().x && IsWithin(coast, found.Center())) widest = found;
        // Shores may overlap, and a short one must not move the start back behind a longer one.
        reached = std::max(reached, right);
    }
    return widest;
}

// The largest one, and then those that find room around it.
void Collect(const Coast& coast, const Rect& area, std::vector<Rect>& found) {
    constexpr float row = 100, worthwhile = 65000;
    Rect largest;
    for (float from = area.min.y; from < area.max.y; from += row) {
        for (float to = from + row; to <= area.max.y; to += row) {
            const Rect rows{{area.min.x, from}, {area.max.x, to}};
            // Even at full width these rows could not win, so the costly search is spared.
            if (ExtentOf(rows) < std::max(worthwhile, ExtentOf(largest))) continue;
            const Rect widest = WidestWithin(coast, rows);
            if (ExtentOf(widest) > ExtentOf(largest)) largest = widest;
        }
    }
    // Ends the recursion. A strip of one row has to be at least 650 wide to count.
    if (ExtentOf(largest) < worthwhile) return;
    found.push_back(largest);
    // Above and below take the full width, left and right just the height of the rectangle, so the
    // parts do not overlap.
    Collect(coast, {area.min, {area.max.x, largest.min.y}}, found);
    Collect(coast, {{area.min.x, largest.max.y}, area.max}, found);
    Collect(coast, {{area.min.x, largest.min.y}, {largest.min.x, largest.max.y}}, found);
    Collect(coast, {{largest.max.x, largest.min.y}, {area.max.x, largest.max.y}}, found);
}

}  // namespace

std::vector<Rect> FindOpaqueAreas(const Coast& coast) {
    std::vector<Rect> areas;
    Collect(coast, BoundsOf(coast), areas);
    return areas;
}
