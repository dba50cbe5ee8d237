#include "engine/draw/Batcher.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/draw/Bounds.h"
#include "engine/draw/Graphics.h"
#include "engine/draw/Texture.h"

namespace {

std::uint8_t ToByte(float share) { return static_cast<std::uint8_t>(std::clamp(share, 0.0f, 1.0f) * 255 + 0.5f); }
std::uint16_t ToShort(float share) { return static_cast<std::uint16_t>(std::clamp(share, 0.0f, 1.0f) * 65535 + 0.5f); }

bool Overlap(const Rect& a, const Rect& b) {
    return a.min.x < b.max.x && a.max.x > b.min.x && a.min.y < b.max.y && a.max.y > b.min.y;
}

}  // namespace

void Batcher::Begin(Vec2 newScreenSize) {
    quads.clear();
    calls.clear();
    ground.reset();
    screenSize = newScreenSize;
    SetClip(nullptr);
}

void Batcher::SetPlace(const Affine& newToScreen, Color newTint, Effect effect) {
    toScreen = newToScreen;
    toClipSpace = Affine{2 / screenSize.x, 0, 0, 2 / screenSize.y, -1, -1} * toScreen;
    pixelsPerUnit = std::hypot(toScreen.c, toScreen.d);
    tint = newTint;
    effectBytes[0] = ToByte(effect.grey);
    effectBytes[1] = ToByte(effect.silhouette);
    effectBytes[2] = ToByte(effect.additive);
    effectBytes[3] = 0;
    isOpaque = false;
}

void Batcher::SetLettering(float edge, float sharpness) {
    effectBytes[0] = ToByte(edge);
    effectBytes[1] = ToByte(sharpness / 64);
    effectBytes[3] = 255;
}

void Batcher::SetClip(const Rect* area) {
    const auto isWithin = [area](Vec2 size) {
        return area->min.x >= 1 || area->min.y >= 1 || area->max.x <= size.x - 1 || area->max.y <= size.y - 1;
    };
    isClipped = area && isWithin(screenSize);
    seen = {{-1, -1}, {1, 1}};
    if (!isClipped) return;
    const int left = static_cast<int>(std::floor(area->min.x));
    const int bottom = static_cast<int>(std::floor(area->min.y));
    clip = {left, bottom, std::max(0, static_cast<int>(std::ceil(area->max.x)) - left),
            std::max(0, static_cast<int>(std::ceil(area->max.y)) - bottom)};
    const auto toSeen = [this](int x, int y) {
        return Vec2{std::clamp(2 * static_cast<float>(x) / screenSize.x - 1, -1.0f, 1.0f),
                    std::clamp(2 * static_cast<float>(y) / screenSize.y - 1, -1.0f, 1.0f)};
    };
    seen = {toSeen(left, bottom), toSeen(left + clip.width, bottom + clip.height)};
}

bool Batcher::Sees(const Rect& area) const {
    const Rect place = MapBounds(toClipSpace, area);
    return place.min.x < seen.max.x && place.max.x > seen.min.x && place.min.y < seen.max.y && place.max.y > seen.min.y;
}

bool Batcher::IsSeen(std::span<const Vertex> quad) const {
    const auto all = [quad](auto isSo) { return std::ranges::all_of(quad, isSo); };
    return !all([this](const Vertex& v) { return v.x <= seen.min.x; }) &&
           !all([this](const Vertex& v) { return v.x >= seen.max.x; }) &&
           !all([this](const Vertex& v) { return v.y <= seen.min.y; }) &&
           !all([this](const Vertex& v) { return v.y >= seen.max.y; }) &&
           !all([](const Vertex& v) { return v.color[3] == 0; });
}

bool Batcher::CoversAll(const Texture& texture, std::span<const Vertex> quad) const {
    const bool isSolid = isOpaque || &texture == &Texture::White();
    if (isClipped || !isSolid || effectBytes[2] != 0 || effectBytes[3] != 0) return false;
    const auto isCorner = [](const Vertex& v) { return v.color[3] == 255 && std::abs(v.x) >= 1 && std::abs(v.y) >= 1; };
    const Vertex& a = quad[0];
    const Vertex& c = quad[2];
    return std::ranges::all_of(quad, isCorner) && a.x * c.x < 0 && a.y * c.y < 0 && quad[1].x * quad[3].x < 0 &&
           quad[1].y * quad[3].y < 0;
}

void Batcher::Put(Vertex& vertex, const Corner& corner) const {
    const Vec2 place = toClipSpace * corner.position;
    const Color color = corner.color * tint;
    vertex = {place.x,
              place.y,
              ToShort(corner.uv.x),
              ToShort(corner.uv.y),
              {ToByte(color.r), ToByte(color.g), ToByte(color.b), ToByte(color.a)},
              {effectBytes[0], effectBytes[1], effectBytes[2], effectBytes[3]}};
}

// One colour over the whole window costs nothing as the colour that the window is cleared with.
void Batcher::ClearBelow(const Texture& texture, std::span<const Vertex> quad) {
    quads.clear();
    calls.clear();
    ground.reset();
    const auto& color = quad[0].color;
    const bool isEven = std::ranges::all_of(quad, [&](const Vertex& v) { return std::ranges::equal(v.color, color); });
    if (!isEven || &texture != &Texture::White()) return;
    const auto share = [](std::uint8_t byte) { return static_cast<float>(byte) / 255; };
    ground = Color{share(color[0]), share(color[1]), share(color[2]), 1};
}

bool Batcher::MayJoin(const Call& call, const Texture& texture) const {
    if (call.isClipped != isClipped || (isClipped && call.clip != clip)) return false;
    const Texture& white = Texture::White();
    return call.texture == &texture || (&texture == &white && call.texture->PlainPlace()) ||
           (call.texture == &white && texture.PlainPlace());
}

bool Batcher::LiesBelow(const Call& call, const Rect& area, int& patience) const {
    if (!Overlap(call.area, area)) return false;
    std::uint32_t quad = call.lastQuad;
    for (std::uint32_t left = call.quadCount; left > 0; --left, quad = quads[quad].before) {
        if (--patience < 0 || Overlap(quads[quad].area, area)) return true;
    }
    return false;
}

std::size_t Batcher::CallFor(const Texture& texture, const Rect& area) {
    int patience = 96;
    constexpr std::size_t farthest = 24;
    const std::size_t stop = calls.size() > farthest ? calls.size() - farthest : 0;
    for (std::size_t i = calls.size(); i-- > stop;) {
        if (MayJoin(calls[i], texture)) return i;
        if (LiesBelow(calls[i], area, patience)) break;
    }
    calls.push_back(
        {.texture = &texture, .isClipped = isClipped, .clip = clip, .area = area, .lastQuad = 0, .quadCount = 0});
    return calls.size() - 1;
}

void Batcher::Quad(const Texture& texture, const Corner& a, const Corner& b, const Corner& c, const Corner& d) {
    DrawnQuad quad;
    Put(quad.corners[0], a);
    Put(quad.corners[1], b);
    Put(quad.corners[2], c);
    Put(quad.corners[3], d);
    if (!IsSeen(quad.corners)) return;
    if (CoversAll(texture, quad.corners)) {
        ClearBelow(texture, quad.corners);
        if (ground) return;
    }
    quad.area = {{quad.corners[0].x, quad.corners[0].y}, {quad.corners[0].x, quad.corners[0].y}};
    for (const Vertex& corner : quad.corners) quad.area.Include({corner.x, corner.y});

    const std::size_t index = CallFor(texture, quad.area);
    Call& call = calls[index];
    quad.isPlain = &texture == &Texture::White();
    if (!quad.isPlain) call.texture = &texture;
    quad.call = static_cast<std::uint32_t>(index);
    quad.before = call.lastQuad;
    call.lastQuad = static_cast<std::uint32_t>(quads.size());
    ++call.quadCount;
    call.area.Include(quad.area.min);
    call.area.Include(quad.area.max);
    quads.push_back(quad);
}

void Batcher::Rectangle(const Texture& texture, const Rect& area, const Rect& uv, Color below, Color above) {
    Quad(texture, {area.min, uv.min, below}, {{area.max.x, area.min.y}, {uv.max.x, uv.min.y}, below},
         {area.max, uv.max, above}, {{area.min.x, area.max.y}, {uv.min.x, uv.max.y}, above});
}

void Batcher::SortByCall() {
    ends.clear();
    std::uint32_t count = 0;
    for (const Call& call : calls) {
        ends.push_back(count);
        count += call.quadCount;
    }
    sorted.resize(quads.size() * 4);
    for (const DrawnQuad& quad : quads) {
        Vertex* corner = &sorted[std::size_t{ends[quad.call]++} * 4];
        std::ranges::copy(quad.corners, corner);
        const Texture& texture = *calls[quad.call].texture;
        if (!quad.isPlain || !texture.PlainPlace()) continue;
        for (int i = 0; i < 4; ++i) {
            corner[i].u = ToShort(texture.PlainPlace()->x);
            corner[i].v = ToShort(texture.PlainPlace()->y);
            corner[i].effect[1] = 255;  // the colour alone
        }
    }
}

void Batcher::Flush() {
    SortByCall();
    if (ground) Graphics::Fill(*ground);
    Graphics::SetVertices(sorted.data(), sorted.size() * sizeof(Vertex));
    for (std::size_t i = 0; i < calls.size(); ++i) {
        const Call& call = calls[i];
        if (call.isClipped) {
            Graphics::SetClip(call.clip.x, call.clip.y, call.clip.width, call.clip.height);
        } else {
            Graphics::ClearClip();
        }
        Graphics::DrawQuads(call.texture->Id(), ends[i] - call.quadCount, call.quadCount);
    }
    Graphics::ClearClip();
}
