/*
 * Keeps a texture at half the window's size and shows it over the whole window. Draw has to come
 * before IsDue and Renew, as it makes the texture that both use, also anew when it is lost or the
 * window has changed.
 */
#include "engine/draw/Backdrop.h"

#include "engine/draw/Graphics.h"
#include "engine/draw/Texture.h"
#include "engine/draw/Veil.h"
#include "engine/platform/Window.h"
#include "engine/time/Clock.h"

REGISTER(Veil);

namespace {

constexpr double betweenPictures = 0.1;
constexpr double longAgo = -1e9;

}  // namespace

Backdrop::Backdrop() = default;
Backdrop::~Backdrop() = default;

void Backdrop::Forget() {
    picture.reset();
    shownFor = nullptr;
}

void Backdrop::Draw(Batcher& batcher, const Drawable& veil) {
    const Vec2 window = Window::Size();
    const int width = static_cast<int>(window.x * share);
    const int height = static_cast<int>(window.y * share);
    const bool fits = picture && !picture->IsLost() && picture->Width() == width && picture->Height() == height;
    if (!fits) picture = std::make_unique<Texture>(width, height);
    // A new texture or another veil must not wait for the interval; this time long past makes it
    // due at once.
    if (!fits || shownFor != &veil) renewed = longAgo;
    shownFor = &veil;
    batcher.SetPlace({}, {});
    // Has to follow SetPlace, which takes the opaque mark back.
    batcher.SetOpaque();
    batcher.Rectangle(*picture, {{0, 0}, window}, {{0, 0}, {1, 1}});
}

bool Backdrop::IsDue(const Batcher& above) const {
    return above.Shows(*picture) && Clock::RealNow() >= renewed + betweenPictures;
}

void Backdrop::Renew(Batcher& below) {
    renewed = Clock::RealNow();
    const Vec2 size{static_cast<float>(picture->Width()), static_cast<float>(picture->Height())};
    // Clips are in window pixels, so Flush needs the share.
    Graphics::DrawInto(picture->Id(), size, [&below] { below.Flush(share); });
}
