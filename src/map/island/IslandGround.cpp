/*
 * Works out the shape of an island once and draws it in bands from the shallows up to the hill.
 * Shape has to run first: it keeps three simplified outlines of the coast, cuts the grass into
 * pieces and picks the places for pattern and groves. Drawing takes the coarsest outline that
 * still looks right at the current zoom and walks along it, setting each band off along the
 * outward directions, where a negative distance means inland. Draw paints the land and
 * DrawShallows, called separately, the water.
 */
#include "map/island/IslandGround.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "engine/draw/Texture.h"
#include "engine/time/Clock.h"
#include "map/Ribbon.h"
#include "map/Stamp.h"
#include "map/island/OpaqueAreas.h"

REGISTER(IslandGround);
REGISTER(IslandShallows);

namespace {

constexpr float grassInset = -54;
constexpr float grassEdge = 30;    // its width: what lies within it needs only few corners
constexpr Vec2 plain{0.5f, 0.5f};  // of the white picture

}  // namespace

// ---- its shape

void IslandGround::Shape(const IslandPlan& newPlan) {
    plan = newPlan;
    style = &StyleOf(plan.look);
    phase = static_cast<float>(plan.coast);
    const Coast coast = MakeCoast(plan);
    constexpr float shallows = 46;  // corners show most in their middle
    // The finest comes first, because IsLand and IsInland read the front and OutlineFor searches
    // from the back. They must be filled before the groves and pattern places are tested below.
    for (const float deviation : {0.5f, 1.5f, 2.4f}) {
        outlines.push_back({deviation, Simplified(coast, deviation, shallows)});
    }
    grass = GrassWithin(coast);
    opaqueAreas = FindOpaqueAreas(outlines.back().coast);
    std::ranges::copy_if(plan.groves, std::back_inserter(grovePatches),
                         [this](Vec2 grove) { return IsInland(grove, 60); });

    constexpr float room = 17000;  // for each piece of the pattern
    Chance chance(plan.coast + 900);
    for (int left = static_cast<int>(plan.size.x * plan.size.y / room); left > 0; --left) {
        const Vec2 place = plan.size * Vec2{chance.Between(-0.45f, 0.45f), chance.Between(-0.45f, 0.45f)};
        if (IsInland(place, 30)) patternPlaces.push_back(place);
    }
}

std::vector<AreaPiece> IslandGround::GrassWithin(const Coast& coast) {
    // At -69 the hard edge of the pieces runs along the middle of the soft band from -54 to -84.
    // The allowed deviation of 5 stays below 10 even at its worst, so the 15 units on either side
    // hide it.
    constexpr float belowEdge = grassInset - grassEdge / 2;
    std::vector<std::vector<Vec2>> edges;
    for (const std::vector<CoastPoint>& line : Simplified(coast, grassEdge / 6, belowEdge)) {
        std::vector<Vec2>& edge = edges.emplace_back();
        for (const CoastPoint& point : line) edge.push_back(point.place + point.outward * belowEdge);
    }
    return CutIntoPieces(edges);
}

bool IslandGround::IsInland(Vec2 place, float radius) const {
    // A radius of 30 asks for 84 units to the corners of the coast. Places far out at sea pass
    // that as well, so IsLand has to decide the side at the end.
    const float distance = radius - grassInset;
    for (const std::vector<CoastPoint>& line : outlines.front().coast) {
        for (const CoastPoint& point : line) {
            const Vec2 apart = place - point.place;
            if (apart.x * apart.x + apart.y * apart.y < distance * distance) return false;
        }
    }
    return IsLand(place);
}

Rect IslandGround::Bounds() {
    // The margin of 110 makes room for the shallows, which reach up to 102 units beyond the coast.
    const Vec2 reach = plan.size * 0.62f + Vec2{110, 110};
    return {reach * -1, reach};
}

// ---- its bands

// The one with the fewest points that looks like the coast from there.
const IslandGround::Outline& IslandGround::OutlineFor(const Batcher& batcher) const {
    // At 0.6 pixels per unit the coarsest outline is off by 1.44 pixels and fails, the middle one
    // by 0.9 and is taken. If none passes, the finest serves.
    const auto isAlike = [&](const Outline& outline) { return outline.deviation * batcher.PixelsPerUnit() < 1.1f; };
    const auto found = std::find_if(outlines.rbegin(), outlines.rend(), isAlike);
    return found == outlines.rend() ? outlines.front() : *found;
}

Color IslandGround::Misty(Color clear) const { return Lerp(clear, Color::FromHex(0x8fa4ea, clear.a), mist * 0.72f); }

Color IslandGround::ShadeAt(float height, Color foot, Color top) const {
    return Lerp(foot, top, height / plan.size.y + 0.5f);
}

// Along the coast, from one point to the next.
template <class Stretch>
void IslandGround::DrawAlong(const Batcher& batcher, const Stretch& drawStretch) const {
    for (const std::vector<CoastPoint>& line : OutlineFor(batcher).coast) {
        // Starting from the last point closes the line; the exchange hands on the previous point
        // and remembers the current one.
        const CoastPoint* from = &line.back();
        for (const CoastPoint& to : line) drawStretch(*std::exchange(from, &to), to);
    }
}

// The picture of a band is clear in its first row and solid from the third on: a soft edge that needs no quads.
void IslandGround::Fill(Batcher& batcher, const Slab& slab) const {
    static const Image band("shoreBand");
    const Picture* picture = band.Get();
    if (!picture) return;
    const float softEdge = std::max(2.5f, 1.3f / batcher.PixelsPerUnit());
    const float row = (picture->uv.max.y - picture->uv.min.y) / picture->size.y;
    const auto corner = [&](const CoastPoint& point, float beyond) {
        const Vec2 place = point.place + point.outward * (slab.outset + beyond) + Vec2{0, slab.rise};
        // Counted from uv.max.y: row 1 at the outer end of the soft edge, 3.4 where the slab
        // proper begins, and further in by the same slope.
        const float rows = 1 + 2.4f * (softEdge - beyond) / softEdge;
        return Corner{
            place, {picture->uv.Center().x, picture->uv.max.y - row * rows}, ShadeAt(place.y, slab.foot, slab.top)};
    };
    DrawAlong(batcher, [&](const CoastPoint& from, const CoastPoint& to) {
        // The upper side of a slab that lies deeper than the next one is covered by that.
        if (slab.isBelowNext && from.outward.y > 0.05f && to.outward.y > 0.05f) return;
        batcher.Quad(*picture->texture, corner(from, -slab.width), corner(to, -slab.width), corner(to, softEdge),
                     corner(from, softEdge));
    });
}

void IslandGround::FillGrass(Batcher& batcher) const {
    const Color foot = Misty(style->lowerGround), top = Misty(style->upperGround);
    for (const AreaPiece& piece : grass) {
        const auto corner = [&](std::size_t i) { return Corner{piece[i], plain, ShadeAt(piece[i].y, foot, top)}; };
        batcher.Quad(Texture::White(), corner(0), corner(1), corner(2), corner(3));
    }
    Fill(batcher, {grassInset, grassEdge, 0, foot, top});
}

void IslandGround::Line(Batcher& batcher, float outset, float width, Color foam) const {
    const auto end = [&](const CoastPoint& point) {
        return RibbonEnd{point.place + point.outward * outset, point.outward * (width / 2), foam};
    };
    DrawAlong(batcher, [&](const CoastPoint& from, const CoastPoint& to) { DrawRibbon(batcher, end(from), end(to)); });
}

// ---- from the sea to the hill

// Two steps of depth in one picture: they breathe together.
void IslandGround::DrawDepths(Batcher& batcher, float outset) const {
    static const Image depths("shallowsBand");
    const Picture* picture = depths.Get();
    if (!picture) return;
    const Color shallow = Color::FromHex(0x9af0e4);
    const auto corner = [&](const CoastPoint& point, float beyond, float edge) {
        const Vec2 place = point.place + point.outward * beyond + Vec2{0, -8};
        return Corner{
            place, {picture->uv.Center().x, edge}, ShadeAt(place.y, shallow.WithAlpha(0.52f), shallow.WithAlpha(0.6f))};
    };
    // It begins 10 units inland, more than the shift of 8 downwards, so that no gap opens between
    // beach and water on the lower shore.
    constexpr float belowBeach = -10;
    const float shore = picture->uv.min.y, deep = picture->uv.max.y;
    DrawAlong(batcher, [&](const CoastPoint& from, const CoastPoint& to) {
        batcher.Quad(*picture->texture, corner(from, belowBeach, shore), corner(to, belowBeach, shore),
                     corner(to, outset, deep), corner(from, outset, deep));
    });
}

void IslandGround::DrawShallows(Batcher& batcher) const {
    // The wrapping is done in double before the cast, since a float would lose fine steps as the
    // clock grows.
    const auto time = static_cast<float>(std::fmod(Clock::Now(), 3600.0));
    const float breath = std::sin(time * 0.9f + phase);
    DrawDepths(batcher, 93 + 9 * breath);
    // A wave runs up the beach and fades.
    const float run = std::fmod(time * 0.22f + phase * 0.37f, 1.0f);
    // Every 4.5 seconds the line moves from 50 units outside the coast to 6. The sine is 0 at both
    // ends, so the jump back is not seen.
    Line(batcher, 50 - 44 * run, 12, Color{1, 1, 1, 0.75f * std::sin(run * 3.1416f)});
}

// Bands where the next one covers the rest: large areas cost most when they are drawn over each other.
void IslandGround::Draw(Batcher& batcher) {
    if (!style) return;
    for (const Rect& area : opaqueAreas) batcher.Cover(area);
    // Lowered slabs come before what lies above them, so only their lower rim stays visible. The
    // beach reaches inland to 58 and the grass starts at 54, which leaves 4 units of overlap.
    Fill(batcher, {0, 20, -17, Misty(style->beachEdge), Misty(style->beachEdge), true});
    Fill(batcher, {0, 58, 0, Misty(style->beach), Misty(style->beach)});
    Fill(batcher, {grassInset, 26, -24, Misty(style->cliff), Misty(style->cliff), true});
    FillGrass(batcher);
    Line(batcher, grassInset - 10, 9, Color{1, 1, 1, 0.28f});
    DrawPattern(batcher);
    if (plan.IsLarge()) DrawHill(batcher);
}

void IslandGround::DrawPattern(Batcher& batcher) const {
    for (std::size_t i = 0; i < patternPlaces.size(); ++i) {
        const float scale = i % 3 == 0 ? 1.25f : 0.9f;
        Stamp(batcher, style->pattern, patternPlaces[i], {scale, scale}, Color{1, 1, 1, 0.38f});
    }
}

void IslandGround::DrawHill(Batcher& batcher) const {
    static const Image patch("grovePatch"), cliff("hillCliff"), lawn("hillLawn");
    for (const Vec2 grove : grovePatches) {
        Stamp(batcher, patch, grove, {1, 1}, Misty(style->cliff).WithAlpha(0.22f));
    }
    Stamp(batcher, cliff, plan.hill, {1, 1}, Misty(style->cliff));
    Stamp(batcher, lawn, plan.hill, {1, 1}, LawnColor());
    DrawRamp(batcher);
}

// The landmark stands out from it, also in the mist: only what is made of snow needs a dark hill there.
Color IslandGround::LawnColor() const {
    const Color sunlit = Lerp(style->upperGround, Color::FromHex(0xfffdf0), 0.3f);
    const Color misty = Color::FromHex(plan.look == IslandLook::Frost ? 0x5a6fb0 : 0xd6e0fb);
    return Lerp(sunlit, misty, mist * 0.85f);
}

// From the last level up to the landmark.
void IslandGround::DrawRamp(Batcher& batcher) const {
    const Vec2 foot = plan.nodes.back();
    const Vec2 way = plan.hill - foot;
    const Vec2 along = way / way.Length();
    // The distance is measured in an ellipse of 270 by 110, where 1 is the rim. A hill 540 units
    // straight to the side is 2 away, so the ramp is 540 * 0.65 = 351 long and ends at 0.7 of the
    // ellipse. A level nearer than 0.7 gets length 0.
    const float hillsAway = Vec2{way.x / 270, way.y / 110}.Length();
    const float length = way.Length() * (1 - 0.7f / std::max(0.7f, hillsAway));
    const auto plank = [&](float from, float to, float halfWidth, float rise, Color wood) {
        const Vec2 aside = Vec2{-along.y, along.x} * halfWidth;
        const Vec2 start = foot + Vec2{0, rise};
        DrawRibbon(batcher, {start + along * from, aside, Misty(wood)}, {start + along * to, aside, Misty(wood)});
    };
    plank(0, length, 30, -12, style->cliff);
    plank(0, length, 30, 0, style->beach);
    constexpr float hiddenByLevel = 70, step = 26;
    // Steps are laid from the top downwards, so the spacing is right where it shows. A ramp of 351
    // gets them at 338, 312 and so on to 78.
    for (float walked = length - step / 2; walked > hiddenByLevel; walked -= step) {
        plank(walked - 5, walked, 24, 0, style->beachEdge);
    }
}
