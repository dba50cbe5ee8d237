/*
 * Turns an island's stops into a dense row of dots and draws a track with stones along them. Lead
 * has to run before the rest: it fills the dots, what lies under each, and the index at which each
 * stop begins. At and StopOfDot translate between stops and dots, so progress counted in stops
 * decides which dots show and which stones are bright. Drawing gets coarser the smaller the path
 * appears on the screen.
 */
#include "map/island/MapPath.h"

#include <algorithm>

#include "map/Ribbon.h"
#include "map/Stamp.h"

REGISTER(MapPath);

namespace {

constexpr float dotDistance = 18;
constexpr int dotsForAStone = 2;

// A curve through b and c that leaves and arrives in the direction of their neighbours, however far those are.
Vec2 Bend(Vec2 a, Vec2 b, Vec2 c, Vec2 d, float t) {
    const float length = (c - b).Length();
    // Half the way between the neighbours, but never longer than the stretch itself. On a stretch
    // of 100 with neighbours 1000 apart the pull is 100 instead of 500, which prevents loops. The
    // lower bound of 1 avoids a division by zero when both neighbours coincide.
    const auto held = [length](Vec2 way) { return way * std::min(0.5f, length / std::max(1.0f, way.Length())); };
    const Vec2 leave = held(c - a);
    const Vec2 arrive = held(d - b);
    const float t2 = t * t;
    const float t3 = t2 * t;
    // A cubic Hermite curve: t = 0 gives b and t = 1 gives c, so adjoining stretches meet exactly
    // in their stop.
    return b * (2 * t3 - 3 * t2 + 1) + leave * (t3 - 2 * t2 + t) + c * (3 * t2 - 2 * t3) + arrive * (t3 - t2);
}

}  // namespace

void MapPath::Lead(const std::vector<Vec2>& stops, int firstAway,
                   const std::function<Footing(Vec2 place, bool isAway)>& footingAt) {
    dots.clear();
    footings.clear();
    stopDots.clear();
    // The last stop on the island itself. With firstAway 10 this is 9: dots up to stop 9 always
    // show, later ones only as far as the player has come.
    away = static_cast<float>(firstAway - 1);
    const auto add = [&](Vec2 dot, bool isAway) {
        dots.push_back(dot);
        footings.push_back(footingAt(dot, isAway));
    };
    for (std::size_t i = 0; i < stops.size(); ++i) {
        // Speaks of the stretch after the stop. The last stop on the island is still judged as
        // part of it, while the dots behind that stop already count as away.
        const bool isAway = static_cast<int>(i) + 1 >= firstAway;
        // Noted before the dot is added, so it is the index of the stop's own dot.
        stopDots.push_back(dots.size());
        add(stops[i], static_cast<int>(i) >= firstAway);
        if (i + 1 == stops.size()) break;
        // At both ends of the path the stop itself stands in for the missing neighbour.
        const Vec2 before = stops[i == 0 ? 0 : i - 1];
        const Vec2 after = stops[std::min(i + 2, stops.size() - 1)];
        const float length = (stops[i + 1] - stops[i]).Length() * 1.08f;
        // Always even and at least 4, so every stop falls on an even dot and gets a stone. Stops
        // 500 apart count as 540, which makes 15 stones and 30 steps.
        const int steps = dotsForAStone * std::max(2, static_cast<int>(length / (dotsForAStone * dotDistance)));
        for (int step = 1; step < steps; ++step) {
            const float t = static_cast<float>(step) / static_cast<float>(steps);
            add(Bend(before, stops[i], stops[i + 1], after, t), isAway);
        }
    }
    FadeTowardsEnds();
}

// On the beach it loses itself in the sand.
void MapPath::FadeTowardsEnds() {
    constexpr float fading = 4;  // dots
    strengths.assign(dots.size(), 1);
    const auto walk = [&](auto dot, auto end, auto strength) {
        // Starts at full strength, so the path does not fade at its own first and last dot. After
        // a dot off the path the strength is 0, then 0.25, 0.5 and so on.
        for (float walked = fading; dot != end; ++dot, ++strength) {
            walked = *dot == Footing::Path ? walked + 1 : 0;
            *strength = std::min(*strength, std::min(1.0f, walked / fading));
        }
    };
    walk(footings.begin(), footings.end(), strengths.begin());
    // The second walk goes backwards and keeps the smaller value, so the path fades before a gap
    // as well as after it.
    walk(footings.rbegin(), footings.rend(), strengths.rbegin());
}

std::vector<Vec2> MapPath::SteppingPlaces() const {
    std::vector<Vec2> wet;
    for (std::size_t i = 0; i < dots.size(); ++i) {
        if (footings[i] == Footing::Water) wet.push_back(dots[i]);
    }
    // Too few dots to choose from: they are returned as they are, and there may be none.
    if (wet.size() < 3) return wet;
    constexpr float dotsForAStep = 6.4f;
    const int steps = std::max(3, static_cast<int>(static_cast<float>(wet.size()) / dotsForAStep));
    std::vector<Vec2> places;
    for (int i = 0; i < steps; ++i) {
        // The middle of each equal part, which is always below 1 and keeps the index in range. 32
        // wet dots make 5 steps, at 3, 9, 16, 22 and 28.
        const float share = (static_cast<float>(i) + 0.5f) / static_cast<float>(steps);
        places.push_back(wet[static_cast<std::size_t>(share * static_cast<float>(wet.size()))]);
    }
    return places;
}

// Needs a path with at least one stop. Values outside it are held at its ends.
Vec2 MapPath::At(float stop) const {
    const float held = std::clamp(stop, 0.0f, LastStop());
    const auto from = static_cast<std::size_t>(held);
    if (from + 1 >= stopDots.size()) return dots.back();
    const auto first = static_cast<float>(stopDots[from]);
    // With stops at dots 0 and 30, stop 0.55 lies at 16.5, halfway between dots 16 and 17.
    const float place = first + (held - static_cast<float>(from)) * (static_cast<float>(stopDots[from + 1]) - first);
    const auto dot = std::min(static_cast<std::size_t>(place), dots.size() - 2);
    return Lerp(dots[dot], dots[dot + 1], place - static_cast<float>(dot));
}

// The reverse of At for whole dots. With stops at dots 0, 30 and 50, dot 40 is at stop 1.5.
float MapPath::StopOfDot(std::size_t dot) const {
    const auto next = std::ranges::upper_bound(stopDots, dot);
    if (next == stopDots.end()) return LastStop();
    const auto from = next - stopDots.begin() - 1;
    const std::size_t first = stopDots[static_cast<std::size_t>(from)];
    return static_cast<float>(from) + static_cast<float>(dot - first) / static_cast<float>(*next - first);
}

float MapPath::DistanceTo(Vec2 place) const {
    float nearest = 1e12f;
    // Measures to the dots with stones and compares squares, so that one root at the end is
    // enough.
    for (std::size_t i = 0; i < dots.size(); i += dotsForAStone) {
        const Vec2 apart = dots[i] - place;
        nearest = std::min(nearest, apart.x * apart.x + apart.y * apart.y);
    }
    return std::sqrt(nearest);
}

void MapPath::Draw(Batcher& batcher) {
    if (batcher.PixelsPerUnit() < 0.5f) return DrawFromAfar(batcher);
    const std::size_t length = batcher.PixelsPerUnit() < 0.75f ? 2 : 1;  // its bends look the same from far away
    // The stop of a dot never decreases along the path, so the first hidden dot ends the loop.
    for (std::size_t i = 0; i + length < dots.size() && IsShown(i + length); i += length) {
        DrawTrack(batcher, i, i + length);
    }
    // After the whole track, so that no later piece of it covers a stone.
    for (std::size_t i = 0; i < dots.size() && IsShown(i); i += dotsForAStone) DrawStone(batcher, i);
}

// A stretch that is the same all along is one picture, with the two stones that lie in it.
void MapPath::DrawFromAfar(Batcher& batcher) const {
    constexpr std::size_t length = 2 * dotsForAStone;
    // Stones lie on even dots. Starting at 1 puts two of them inside each piece: dots 1 to 5 hold
    // the stones 2 and 4.
    for (std::size_t from = 1; from < dots.size() && IsShown(from); from += length) {
        const std::size_t to = std::min(from + length, dots.size() - 1);
        const std::size_t stone = from + 1, nextStone = stone + dotsForAStone;
        // Full strength at both ends is enough to know that the path has no gap between them,
        // since a gap dims the dots around it. This holds as long as the fading reaches at least 3
        // dots.
        const bool isWhole = to == from + length && IsShown(to) && strengths[from] >= 1 && strengths[to] >= 1;
        if (isWhole && IsReached(stone) == IsReached(nextStone)) {
            DrawWithStones(batcher, from, to);
            continue;
        }
        if (IsShown(to)) DrawTrack(batcher, from, to);
        for (const std::size_t dot : {stone, nextStone}) {
            if (dot < dots.size() && IsShown(dot)) DrawStone(batcher, dot);
        }
    }
}

Vec2 MapPath::AsideAt(std::size_t dot) const {
    constexpr float halfWidth = 34;
    const Vec2 along = dots[std::min(dot + 1, dots.size() - 1)] - dots[dot == 0 ? 0 : dot - 1];
    // The direction turned by a quarter to the left and brought to half the width: (30, 40)
    // becomes (-27.2, 20.4).
    return Vec2{-along.y, along.x} * (halfWidth / std::max(along.Length(), 1.0f));
}

void MapPath::DrawTrack(Batcher& batcher, std::size_t from, std::size_t to) const {
    const auto end = [this](std::size_t dot) {
        return RibbonEnd{dots[dot], AsideAt(dot), Color::FromHex(0xfff3d0, 0.36f * strengths[dot])};
    };
    if (strengths[from] > 0 || strengths[to] > 0) DrawRibbon(batcher, end(from), end(to));
}

void MapPath::DrawStone(Batcher& batcher, std::size_t dot) const {
    static const Image bright("pathDot"), dull("pathDotLocked");
    // Stones do not fade: they are there on the path and absent on meadow and water.
    if (footings[dot] == Footing::Path) Stamp(batcher, IsReached(dot) ? bright : dull, dots[dot], {0.82f, 0.82f});
}

void MapPath::DrawWithStones(Batcher& batcher, std::size_t from, std::size_t to) const {
    static const Image bright("pathFromAfar"), dull("pathFromAfarLocked");
    const Picture* picture = (IsReached(from + 1) ? bright : dull).Get();
    if (!picture) return;
    const auto& [low, high] = picture->uv;
    // Where the left edge points down, both sides are swapped so that the picture does not stand
    // on its head. The start decides for both ends, or the piece could twist.
    const float upwards = AsideAt(from).y < 0 ? -1.0f : 1.0f;  // the stones' shadows lie below them
    const Vec2 start = AsideAt(from) * upwards, end = AsideAt(to) * upwards;
    batcher.Quad(*picture->texture, {dots[from] - start, low, {}}, {dots[to] - end, {high.x, low.y}, {}},
                 {dots[to] + end, high, {}}, {dots[from] + start, {low.x, high.y}, {}});
}

Rect MapPath::Bounds() {
    if (dots.empty()) return {};
    Rect area{dots[0], dots[0]};
    // Dots that are still hidden count too, so the bounds stay the same while the player advances.
    for (const Vec2 dot : dots) area.Include(dot);
    return {area.min - Vec2{30, 30}, area.max + Vec2{30, 30}};
}
