#include "map/island/MapPath.h"

#include <algorithm>

#include "engine/draw/Texture.h"
#include "map/Stamp.h"

static const Registered<MapPath> registered("MapPath");

namespace {

constexpr float dotDistance = 36;

// A curve through b and c that leaves and arrives in the direction of their neighbours.
Vec2 Bend(Vec2 a, Vec2 b, Vec2 c, Vec2 d, float t) {
    const Vec2 leave = (c - a) * 0.5f;
    const Vec2 arrive = (d - b) * 0.5f;
    const float t2 = t * t;
    const float t3 = t2 * t;
    return b * (2 * t3 - 3 * t2 + 1) + leave * (t3 - 2 * t2 + t) + c * (3 * t2 - 2 * t3) + arrive * (t3 - t2);
}

}  // namespace

void MapPath::Lead(const std::vector<Vec2>& stops, int firstAway, const std::function<bool(Vec2)>& isLand) {
    dots.clear();
    stopDots.clear();
    away = static_cast<float>(firstAway - 1);
    for (std::size_t i = 0; i < stops.size(); ++i) {
        stopDots.push_back(dots.size());
        dots.push_back(stops[i]);
        if (i + 1 == stops.size()) break;
        const Vec2 before = stops[i == 0 ? 0 : i - 1];
        const Vec2 after = stops[std::min(i + 2, stops.size() - 1)];
        const int steps = std::max(2, static_cast<int>((stops[i + 1] - stops[i]).Length() * 1.08f / dotDistance));
        for (int step = 1; step < steps; ++step) {
            const float t = static_cast<float>(step) / static_cast<float>(steps);
            dots.push_back(Bend(before, stops[i], stops[i + 1], after, t));
        }
    }
    isOnLand.clear();
    for (const Vec2 dot : dots) isOnLand.push_back(isLand(dot));
}

std::vector<Vec2> MapPath::SteppingPlaces() const {
    std::vector<Vec2> wet;
    for (std::size_t i = 0; i < dots.size(); ++i) {
        if (!isOnLand[i]) wet.push_back(dots[i]);
    }
    if (wet.size() < 3) return wet;
    constexpr float dotsForAStep = 3.2f;
    const int steps = std::max(3, static_cast<int>(static_cast<float>(wet.size()) / dotsForAStep));
    std::vector<Vec2> places;
    for (int i = 0; i < steps; ++i) {
        const float share = (static_cast<float>(i) + 0.5f) / static_cast<float>(steps);
        places.push_back(wet[static_cast<std::size_t>(share * static_cast<float>(wet.size()))]);
    }
    return places;
}

Vec2 MapPath::At(float stop) const {
    const float held = std::clamp(stop, 0.0f, LastStop());
    const auto from = static_cast<std::size_t>(held);
    if (from + 1 >= stopDots.size()) return dots.back();
    const auto first = static_cast<float>(stopDots[from]);
    const float place = first + (held - static_cast<float>(from)) * (static_cast<float>(stopDots[from + 1]) - first);
    const auto dot = std::min(static_cast<std::size_t>(place), dots.size() - 2);
    return Lerp(dots[dot], dots[dot + 1], place - static_cast<float>(dot));
}

float MapPath::StopOfDot(std::size_t dot) const {
    const auto next = std::ranges::upper_bound(stopDots, dot);
    if (next == stopDots.end()) return LastStop();
    const auto from = next - stopDots.begin() - 1;
    const std::size_t first = stopDots[static_cast<std::size_t>(from)];
    return static_cast<float>(from) + static_cast<float>(dot - first) / static_cast<float>(*next - first);
}

float MapPath::DistanceTo(Vec2 place) const {
    float nearest = 1e9f;
    for (const Vec2 dot : dots) nearest = std::min(nearest, (dot - place).Length());
    return nearest;
}

void MapPath::Draw(Batcher& batcher) {
    const Color track = Color::FromHex(0x5a3418, 0.24f);
    const auto shown = [this](std::size_t dot) { return StopOfDot(dot) <= std::max(away, reached) + 0.001f; };
    const auto side = [this](std::size_t dot) {
        const Vec2 along = dots[std::min(dot + 1, dots.size() - 1)] - dots[dot == 0 ? 0 : dot - 1];
        return Vec2{-along.y, along.x} * (19 / std::max(along.Length(), 1.0f));
    };
    const std::size_t length = batcher.PixelsPerUnit() < 0.5f ? 2 : 1;  // its bends look the same from far away
    for (std::size_t i = 0; i + length < dots.size() && shown(i + length); i += length) {
        const std::size_t next = i + length;
        if (!isOnLand[i] || !isOnLand[next]) continue;
        const auto corner = [&](std::size_t dot, float way) {
            return Corner{dots[dot] + side(dot) * way, {0.5f, 0.5f}, track};
        };
        batcher.Quad(Texture::White(), corner(i, -1), corner(next, -1), corner(next, 1), corner(i, 1));
    }
    static const Image bright("pathDot");
    static const Image dull("pathDotLocked");
    for (std::size_t i = 0; i < dots.size() && shown(i); ++i) {
        if (isOnLand[i]) Stamp(batcher, StopOfDot(i) <= reached + 0.001f ? bright : dull, dots[i], {0.82f, 0.82f});
    }
}

Rect MapPath::Bounds() {
    if (dots.empty()) return {};
    Rect area{dots[0], dots[0]};
    for (const Vec2 dot : dots) area.Include(dot);
    return {area.min - Vec2{30, 30}, area.max + Vec2{30, 30}};
}
