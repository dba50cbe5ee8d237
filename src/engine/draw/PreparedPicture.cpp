/*
 * Keeps a drawing in a texture and shows it as one rectangle. Draw decides whether the texture
 * still serves and otherwise calls Prepare, which sizes it for the current scale, records the
 * drawing in a batcher of its own and flushes that into the texture. `place` is where the texture
 * lies in the caller's units.
 */
#include "engine/draw/PreparedPicture.h"

#include <cmath>

#include "engine/draw/Graphics.h"
#include "engine/draw/Texture.h"
#include "engine/platform/Window.h"

PreparedPicture::PreparedPicture() = default;
PreparedPicture::~PreparedPicture() = default;

void PreparedPicture::Forget() {
    texture.reset();
    isWhole = false;
}

void PreparedPicture::Draw(Batcher& batcher, const Rect& area, const std::function<void(Batcher&)>& draw) {
    if (!Window::IsOpen()) return draw(batcher);
    constexpr float growth = 1.01f;  // that nobody sees
    // `isWhole` is asked first because there is no texture before the first Prepare. Showing it
    // smaller keeps the old texture.
    if (!isWhole || texture->IsLost() || batcher.PixelsPerUnit() > pixelsPerUnit * growth) {
        Prepare(batcher, area, draw);
    }
    batcher.Rectangle(*texture, place, {{0, 0}, {1, 1}});
}

void PreparedPicture::Prepare(const Batcher& batcher, const Rect& area, const std::function<void(Batcher&)>& draw) {
    pixelsPerUnit = batcher.PixelsPerUnit();
    // On whole pixels of the window, so that it is as sharp there as what it stands for.
    const Vec2 corner = batcher.ToScreen() * area.min;
    // At 2 pixels a unit, a corner at pixel 10.5 moves back by 0.25 units to pixel 10. The extra
    // pixel in the size below makes up for this shift.
    const Vec2 beyond = Vec2{corner.x - std::floor(corner.x), corner.y - std::floor(corner.y)} / pixelsPerUnit;
    const Vec2 pixels{std::ceil(area.Size().x * pixelsPerUnit) + 1, std::ceil(area.Size().y * pixelsPerUnit) + 1};
    place.min = area.min - beyond;
    place.max = place.min + pixels / pixelsPerUnit;

    texture = std::make_unique<Texture>(static_cast<int>(pixels.x), static_cast<int>(pixels.y), nullptr);
    Batcher own;
    own.Begin(pixels);
    own.SetPlace({pixelsPerUnit, 0, 0, pixelsPerUnit, -place.min.x * pixelsPerUnit, -place.min.y * pixelsPerUnit}, {});
    draw(own);
    // While the batcher lacks pages the result is shown, but the next Draw prepares it anew.
    isWhole = !own.LacksPages();
    Graphics::DrawInto(texture->Id(), pixels, [&own] { own.Flush(); });
}
