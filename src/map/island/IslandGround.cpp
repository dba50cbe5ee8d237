#include "map/island/IslandGround.h"

#include <cmath>

#include "engine/draw/Texture.h"
#include "engine/time/Clock.h"
#include "map/Stamp.h"

static const Registered<IslandGround> registered("IslandGround");

namespace {

constexpr float grassInset = -54;
constexpr Vec2 plain{0.5f, 0.5f};  // of the white picture

}  // namespace

void IslandGround::Shape(const IslandPlan& plan) {
    coast = MakeCoast(plan.size, plan.coast);
    inland = RectangleWithin(coast);
    style = &StyleOf(plan.look);
    size = plan.size;
    phase = static_cast<float>(plan.coast);

    constexpr float room = 17000;  // for each piece of the pattern
    Chance chance(plan.coast + 900);
    for (int left = static_cast<int>(size.x * size.y / room); left > 0; --left) {
        const Vec2 place = size * Vec2{chance.Between(-0.45f, 0.45f), chance.Between(-0.45f, 0.45f)};
        if (IsInland(place, 30)) patternPlaces.push_back(place);
    }
}

void IslandGround::DrawPattern(Batcher& batcher) const {
    for (std::size_t i = 0; i < patternPlaces.size(); ++i) {
        const float scale = i % 3 == 0 ? 1.25f : 0.9f;
        Stamp(batcher, style->pattern, patternPlaces[i], {scale, scale}, Color{1, 1, 1, 0.38f});
    }
}

bool IslandGround::IsInland(Vec2 place, float radius) const {
    for (const CoastPoint& point : coast) {
        const Vec2 way = place - point.place;
        if (way.x * point.outward.x + way.y * point.outward.y > grassInset - radius && way.Length() < size.x * 0.4f) {
            return false;
        }
    }
    return true;
}

Color IslandGround::Misty(Color clear) const { return Lerp(clear, Color::FromHex(0x8fa4ea, clear.a), mist * 0.72f); }

void IslandGround::Fill(Batcher& batcher, const Slab& slab) const {
    constexpr float softEdge = 2.5f;
    const bool isFaint = slab.top.a < 1 && isFar;  // nobody sees its edge from far away
    const float half = size.y * 0.5f;
    const auto corner = [&](std::size_t i, float beyond) {
        const CoastPoint& point = PointAt(i);
        const Vec2 place = point.place + point.outward * (slab.outset + beyond) + Vec2{0, slab.rise};
        Color shade = Lerp(slab.foot, slab.top, (place.y + half) / size.y);
        if (beyond > 0) shade.a = 0;
        return Corner{place, plain, shade};
    };
    // The upper side of a slab that lies deeper than the next one is covered by that.
    const auto isCovered = [&](std::size_t i) {
        const auto pointsUp = [&](std::size_t k) { return PointAt(k).outward.y > 0.2f; };
        return slab.isBelowNext && pointsUp(i) && pointsUp(i + 1);
    };
    const Texture& white = Texture::White();
    if (slab.width == 0) {
        const Corner middle{{0, slab.rise}, plain, Lerp(slab.foot, slab.top, 0.5f)};
        for (std::size_t i = 0; i < points; i += 2) {
            batcher.Quad(white, middle, corner(i, 0), corner(i + 1, 0), corner(i + 2, 0));
        }
    } else {
        for (std::size_t i = 0; i < points; ++i) {
            if (isCovered(i)) continue;
            batcher.Quad(white, corner(i, -slab.width), corner(i + 1, -slab.width), corner(i + 1, 0), corner(i, 0));
        }
    }
    for (std::size_t i = 0; i < points && !isFaint; ++i) {
        if (isCovered(i)) continue;
        batcher.Quad(white, corner(i, 0), corner(i + 1, 0), corner(i + 1, softEdge), corner(i, softEdge));
    }
}

void IslandGround::Line(Batcher& batcher, float outset, float width, Color foam) const {
    const auto corner = [&](std::size_t i, float beyond, float alpha) {
        const CoastPoint& point = PointAt(i);
        return Corner{point.place + point.outward * (outset + beyond), plain, foam.WithAlpha(foam.a * alpha)};
    };
    for (std::size_t i = 0; i < points; ++i) {
        batcher.Quad(Texture::White(), corner(i, 0, 1), corner(i + 1, 0, 1), corner(i + 1, width, 0),
                     corner(i, width, 0));
    }
}

// The smaller it is on the screen, the fewer points make the same line: it stays within two pixels of the full one.
void IslandGround::ChoosePoints(float pixelsPerUnit) {
    const float radius = 0.5f * std::max(size.x, size.y) * pixelsPerUnit;
    isFar = radius < 420;
    points = coast.size();
    for (const std::size_t share : {2, 3, 4}) {
        const std::size_t fewer = coast.size() / share;
        if (static_cast<float>(fewer) >= 1.6f * std::sqrt(radius)) points = fewer;
    }
}

void IslandGround::Draw(Batcher& batcher) {
    if (!style) return;
    ChoosePoints(batcher.PixelsPerUnit());
    DrawShallows(batcher);
    batcher.Cover(inland);
    DrawLand(batcher);
}

void IslandGround::DrawShallows(Batcher& batcher) const {
    const auto time = static_cast<float>(std::fmod(Clock::Now(), 3600.0));
    const float breath = std::sin(time * 0.9f + phase);
    const Color shallow = Color::FromHex(0x9af0e4);

    const float outer = 92 + 9 * breath;
    const float inner = 46 + 5 * breath;
    Fill(batcher, {outer, outer - inner, -8, shallow.WithAlpha(0.2f), shallow.WithAlpha(0.26f)});
    Fill(batcher, {inner, inner + 30, -8, shallow.WithAlpha(0.52f), shallow.WithAlpha(0.6f)});
    // A wave runs up the beach and fades.
    const float run = std::fmod(time * 0.22f + phase * 0.37f, 1.0f);
    Line(batcher, 50 - 44 * run, 12, Color{1, 1, 1, 0.75f * std::sin(run * 3.1416f)});
}

// Bands where the next one covers the rest: large areas cost most when they are drawn over each other.
void IslandGround::DrawLand(Batcher& batcher) const {
    Fill(batcher, {0, 40, -17, Misty(style->beachEdge), Misty(style->beachEdge), true});
    Fill(batcher, {0, 90, 0, Misty(style->beach), Misty(style->beach)});
    Fill(batcher, {grassInset, 50, -24, Misty(style->cliff), Misty(style->cliff), true});
    Fill(batcher, {grassInset, 0, 0, Misty(style->lowerGround), Misty(style->upperGround)});
    Line(batcher, grassInset - 10, 9, Color{1, 1, 1, 0.28f});
    DrawPattern(batcher);
}

Rect IslandGround::Bounds() {
    const Vec2 reach = size * 0.62f + Vec2{110, 110};
    return {reach * -1, reach};
}
