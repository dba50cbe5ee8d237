/*
 * Turns the plan of an island into closed coast lines whose points know the way out to sea. A
 * small island gets one wavy round line. A large one grows around its hill, creature, way and
 * groves as a field of distances; LinesAroundWay reads the coast from it, and the lines are spaced
 * evenly and smoothed before they get directions. LandOf tells whether a place is land, while
 * Simplified, IsWithin and BoundsOf work on a finished coast, in which no line may be empty.
 */
#include "map/island/Coast.h"

#include <array>
#include <numbers>
#include <span>

#include "engine/animation/Noise.h"
#include "map/MapLayout.h"
#include "map/island/LevelLines.h"

namespace {

constexpr float fullTurn = 2 * std::numbers::pi_v<float>;

using Line = std::vector<Vec2>;

// ---- small islands

// Rounder than a rectangle, fuller than an ellipse: room for the levels in its corners.
float RadiusOfBody(Vec2 half, float angle) {
    // For a half size of 100 by 100 the radius is 100 along the axes and about 109 at 45 degrees,
    // between the 100 of a circle and the 141 of a square.
    constexpr float fullness = 2.7f;
    const float across = std::pow(std::abs(std::cos(angle)) / half.x, fullness);
    const float up = std::pow(std::abs(std::sin(angle)) / half.y, fullness);
    return std::pow(across + up, -1 / fullness);
}

Line RoundLine(Vec2 size, int seed) {
    constexpr int pointCount = 72;
    Chance chance(seed);
    std::array<float, 4> turns;
    for (float& turn : turns) turn = chance.Between(0, fullTurn);

    Line line;
    for (int i = 0; i < pointCount; ++i) {
        const float angle = fullTurn * static_cast<float>(i) / pointCount;
        float waves = 1;
        // Two to five waves go round, whole numbers so that the line closes. Their heights add up
        // to 0.14 at most, so the radius stays within about 14 percent of the body's.
        for (std::size_t k = 0; k < turns.size(); ++k) {
            const auto bays = static_cast<float>(k + 2);
            waves += 0.085f / (bays - 0.6f) * std::sin(bays * angle + turns[k]);
        }
        line.push_back(Vec2{std::cos(angle), std::sin(angle)} * (RadiusOfBody(size * 0.5f, angle) * waves));
    }
    return line;
}

// ---- large islands

// Land is all that lies near to one of these.
struct Ridge {
    Vec2 from;
    Vec2 to;
    float reach;

    float DistanceTo(Vec2 place) const {
        const Vec2 along = to - from;
        const Vec2 way = place - from;
        // This is the length squared. It is at least 1, so that a ridge whose ends coincide, as
        // for a creature or a grove, gives a round patch instead of a division by 0.
        const float length = std::max(1.0f, along.x * along.x + along.y * along.y);
        const float share = std::clamp((way.x * along.x + way.y * along.y) / length, 0.0f, 1.0f);
        const Vec2 apart = way - along * share;
        return std::sqrt(apart.x * apart.x + apart.y * apart.y) - reach;
    }
};

std::vector<Ridge> RidgesOf(const IslandPlan& plan) {
    constexpr float besideWay = 112, besideCreature = 150, besideHill = 200, besideGrove = 140;
    constexpr Vec2 halfHill{130, 0};
    std::vector<Ridge> ridges{{plan.hill - halfHill, plan.hill + halfHill, besideHill},
                              {plan.creature, plan.creature, besideCreature}};
    for (std::size_t i = 1; i < plan.nodes.size(); ++i) {
        ridges.push_back({plan.nodes[i - 1], plan.nodes[i], besideWay});
    }
    for (const Vec2 grove : plan.groves) ridges.push_back({grove, grove, besideGrove});
    return ridges;
}

// Below 0 on the land.
float DepthAt(std::span<const Ridge> ridges, Vec2 place) {
    float depth = 1e6f;
    for (const Ridge& ridge : ridges) depth = std::min(depth, ridge.DistanceTo(place));
    return depth;
}

float NearestOf(std::span<const Vec2> places, Vec2 from) {
    float nearest = 1e12f;
    for (const Vec2 place : places) {
        const Vec2 way = place - from;
        nearest = std::min(nearest, way.x * way.x + way.y * way.y);
    }
    return std::sqrt(nearest);
}

// A round ship that goes wherever it finds room leaves the land behind: so each bay ends round, and narrow ones are
// no bays at all.
std::vector<Line> LinesAroundWay(const IslandPlan& plan) {
    constexpr float ship = 112;  // its radius: more than the shallows are wide
    const std::vector<Ridge> ridges = RidgesOf(plan);
    Rect area{plan.hill, plan.hill};
    for (const Ridge& ridge : ridges) {
        area.Include(ridge.from);
        area.Include(ridge.to);
    }
    constexpr Vec2 margin{360, 360};  // more than any ridge reaches, with a ship beside it
    area = {area.min - margin, area.max + margin};

    const auto seed = static_cast<float>(plan.coast);
    const LevelLines land(area, [&](Vec2 place) {
        const float depth = DepthAt(ridges, place);
        const bool isNearCoast = depth > -80 && depth < ship + 80;
        // Noise is added only from -80 to 192, a strip that holds both the coast at 0 and the
        // ship's route at 112. The seed shifts it, so that islands with the same plan otherwise
        // can differ.
        return isNearCoast ? depth + 44 * (Noise(place.x / 270 + seed, place.y / 270) - 0.5f) : depth;
    });
    std::vector<Vec2> route;
    for (const Line& line : land.At(ship)) {
        for (std::size_t i = 0; i < line.size(); i += 2) route.push_back(line[i]);
    }
    const LevelLines sea(area, [&](Vec2 place) {
        const float depth = land.HeightAt(place);
        const bool isAtTheCoast = depth < ship && depth > -50;
        // Below 0 is what the ship can't touch. Its middle can't enter a gap of 150, so a place in
        // there may lie 130 from the route and gets 112 - 130 = -18: land. Outside the strip depth
        // keeps its sign, so land stays land and sea stays sea.
        return isAtTheCoast ? ship - NearestOf(route, place) : depth;
    });
    return sea.At(0);
}

// At an even pace, so that small steps of the line don't turn it aside.
Line EvenlySpaced(const Line& line) {
    constexpr float pace = 26;
    Line even;
    float due = 0;
    for (std::size_t i = 0; i < line.size(); ++i) {
        const Vec2 from = line[i], to = line[(i + 1) % line.size()];
        const float length = (to - from).Length();
        // The rest of a pace carries over the corner: on two stretches of 30, points fall at 0 and
        // 26, then 22 into the second, which is 52 along the line. Only the gap where the line
        // closes may be shorter.
        for (; due < length; due += pace) even.push_back(Lerp(from, to, due / length));
        due -= length;
    }
    return even;
}

Line Smooth(Line line) {
    for (int round = 0; round < 4; ++round) {
        const Line rough = line;
        const std::size_t count = line.size();
        for (std::size_t i = 0; i < count; ++i) {
            // Reads from the copy, so that neighbours already moved in this round don't count. A
            // lone point 8 aside comes to 4, and its neighbours to 2.
            line[i] = (rough[(i + count - 1) % count] + rough[i] * 2 + rough[(i + 1) % count]) / 4;
        }
    }
    return line;
}

std::vector<CoastPoint> WithDirections(const Line& line) {
    std::vector<CoastPoint> points;
    for (std::size_t i = 0; i < line.size(); ++i) {
        const Vec2 along = line[(i + 1) % line.size()] - line[(i + line.size() - 1) % line.size()];
        // This is the right-hand side of the direction of travel, so it points outward where the
        // line keeps the land on its left, as RoundLine does.
        points.push_back({line[i], Vec2{along.y, -along.x} / along.Length()});
    }
    return points;
}

// ---- with fewer points

// How far a line lies aside from the straight way between two of its points: on the mean, and at most from that.
struct Bulge {
    float mean = 0;  // towards the sea
    float most = 0;
};

// An index last equal to the number of points means the first point again. Offsets reaching from 0
// to 6 give a mean of 3 and a most of 3.
Bulge BulgeBetween(std::span<const Vec2> line, std::size_t first, std::size_t last) {
    const Vec2 from = line[first];
    const Vec2 along = line[last % line.size()] - from;
    const Vec2 seawards = Vec2{along.y, -along.x} / std::max(1.0f, along.Length());
    float low = 0, high = 0;
    for (std::size_t i = first + 1; i < last; ++i) {
        const Vec2 way = line[i] - from;
        const float aside = way.x * seawards.x + way.y * seawards.y;
        low = std::min(low, aside);
        high = std::max(high, aside);
    }
    return {(high + low) / 2, (high - low) / 2};
}

}  // namespace

Coast MakeCoast(const IslandPlan& plan) {
    if (!plan.IsLarge()) return {WithDirections(RoundLine(plan.size, plan.coast))};
    Coast coast;
    for (const Line& line : LinesAroundWay(plan)) coast.push_back(WithDirections(Smooth(EvenlySpaced(line))));
    return coast;
}

std::function<bool(Vec2)> LandOf(const IslandPlan& plan) {
    if (!plan.IsLarge()) return [coast = MakeCoast(plan)](Vec2 place) { return IsWithin(coast, place); };
    // Goes by the ridges alone, without noise or rounded bays, so close to the shore it can differ
    // from MakeCoast. The function keeps its own ridges and doesn't need the plan afterwards.
    return [ridges = RidgesOf(plan)](Vec2 place) { return DepthAt(ridges, place) < 0; };
}

// Each straight stretch lies in the middle of what it stands for, so that round islands don't shrink.
Coast Simplified(const Coast& coast, float deviation, float outset) {
    Coast simple;
    for (const std::vector<CoastPoint>& points : coast) {
        Line line;
        for (const CoastPoint& point : points) line.push_back(point.place + point.outward * outset);
        std::vector<std::size_t> kept{0};
        for (std::size_t i = 2; i <= line.size(); ++i) {
            // Point i - 1 was the last that still fitted, so the stretch ends there. As most is
            // half the full width, a deviation of 3 lets the line swing by 6 in all.
            if (BulgeBetween(line, kept.back(), i).most > deviation) kept.push_back(i - 1);
        }
        std::vector<CoastPoint>& few = simple.emplace_back();
        float before = BulgeBetween(line, kept.back(), line.size()).mean;
        for (std::size_t i = 0; i < kept.size(); ++i) {
            const float after = BulgeBetween(line, kept[i], i + 1 < kept.size() ? kept[i + 1] : line.size()).mean;
            const CoastPoint& point = points[kept[i]];
            // Between stretches with means of 4 and 2 the point moves out by 3. The outset shapes
            // only the measuring; the place itself starts from the coast.
            few.push_back({point.place + point.outward * ((before + after) / 2), point.outward});
            before = after;
        }
    }
    return simple;
}

bool IsWithin(const Coast& coast, Vec2 place) {
    bool isWithin = false;
    for (const std::vector<CoastPoint>& line : coast) {
        Vec2 last = line.back().place;
        for (const CoastPoint& point : line) {
            const Vec2 next = point.place;
            // Counts the edges to the right of the place; an odd number means within, so a line
            // inside another makes a hole. A corner shared by two rising edges counts once, and
            // level edges, which would divide by 0, never cross.
            const bool crosses = (next.y > place.y) != (last.y > place.y);
            if (crosses && place.x < Lerp(last.x, next.x, (place.y - last.y) / (next.y - last.y))) {
                isWithin = !isWithin;
            }
            last = next;
        }
    }
    return isWithin;
}

Rect BoundsOf(const Coast& coast) {
    // Starts from a point of the coast, so that the origin isn't drawn into the bounds. The coast
    // must have at least one line.
    Rect bounds{coast[0][0].place, coast[0][0].place};
    for (const std::vector<CoastPoint>& line : coast) {
        for (const CoastPoint& point : line) bounds.Include(point.place);
    }
    return bounds;
}
