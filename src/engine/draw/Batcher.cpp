#include "engine/draw/Batcher.h"

#include <algorithm>
#include <cmath>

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
    isClipped = false;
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
    if (!area) return;
    const int left = static_cast<int>(std::floor(area->min.x));
    const int bottom = static_cast<int>(std::floor(area->min.y));
    clip = {left, bottom, std::max(0, static_cast<int>(std::ceil(area->max.x)) - left),
            std::max(0, static_cast<int>(std::ceil(area->max.y)) - bottom)};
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
    const auto isSameCall = [&](const Call& call) {
        return call.texture == &texture && call.isClipped == isClipped && (!isClipped || call.clip == clip);
    };
    if (calls.empty() || !isSameCall(calls.back())) {
        calls.push_back({&texture, static_cast<std::uint32_t>(QuadCount()), isClipped, clip});
    }
    const std::size_t first = corners.size();
    corners.resize(first + 4);
    Put(corners[first], a);
    Put(corners[first + 1], b);
    Put(corners[first + 2], c);
    Put(corners[first + 3], d);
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
