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

}  // namespace

void Batcher::Begin(Vec2 newScreenSize) {
    corners.clear();
    calls.clear();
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
}

void Batcher::SetLettering(float edge, float sharpness) {
    effectBytes[0] = ToByte(edge);
    effectBytes[1] = ToByte(sharpness / 64);
    effectBytes[3] = 255;
}

void Batcher::SetClip(const Rect* area) {
    isClipped = area != nullptr;
    seen = {{-1, -1}, {1, 1}};
    if (!area) return;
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
    if (isClipped || &texture != &Texture::White() || effectBytes[2] != 0 || effectBytes[3] != 0) return false;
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

void Batcher::Quad(const Texture& texture, const Corner& a, const Corner& b, const Corner& c, const Corner& d) {
    std::array<Vertex, 4> quad;
    Put(quad[0], a);
    Put(quad[1], b);
    Put(quad[2], c);
    Put(quad[3], d);
    if (!IsSeen(quad)) return;
    if (CoversAll(texture, quad)) {
        corners.clear();
        calls.clear();
    }
    const auto isSameCall = [&](const Call& call) {
        return call.texture == &texture && call.isClipped == isClipped && (!isClipped || call.clip == clip);
    };
    if (calls.empty() || !isSameCall(calls.back())) {
        calls.push_back({&texture, static_cast<std::uint32_t>(QuadCount()), isClipped, clip});
    }
    corners.insert(corners.end(), quad.begin(), quad.end());
}

void Batcher::Rectangle(const Texture& texture, const Rect& area, const Rect& uv, Color below, Color above) {
    Quad(texture, {area.min, uv.min, below}, {{area.max.x, area.min.y}, {uv.max.x, uv.min.y}, below},
         {area.max, uv.max, above}, {{area.min.x, area.max.y}, {uv.min.x, uv.max.y}, above});
}

void Batcher::Flush() {
    Graphics::SetVertices(corners.data(), corners.size() * sizeof(Vertex));
    for (std::size_t i = 0; i < calls.size(); ++i) {
        const Call& call = calls[i];
        const std::size_t end = i + 1 < calls.size() ? calls[i + 1].firstQuad : QuadCount();
        if (call.isClipped) {
            Graphics::SetClip(call.clip.x, call.clip.y, call.clip.width, call.clip.height);
        } else {
            Graphics::ClearClip();
        }
        Graphics::DrawQuads(call.texture->Id(), call.firstQuad, end - call.firstQuad);
    }
    Graphics::ClearClip();
}
