/*
 * Draws falling drops as slanted quads worked out from the clock, with no drop stored between
 * frames.
 */
#include "map/life/Rain.h"

#include "engine/draw/Texture.h"
#include "engine/time/Clock.h"
#include "map/Chance.h"

REGISTER(Rain);

void Rain::Describe(Class<Rain>& c) {
    c.Include<Drawable>();
    c.Field("size", &Rain::size);
}

void Rain::Draw(Batcher& batcher) {
    constexpr Vec2 drop{-9, -46};
    constexpr Vec2 thickness{3, 0};
    constexpr Vec2 plain{0.5f, 0.5f};
    constexpr float room = 21000;  // for each drop
    const auto time = static_cast<float>(std::fmod(Clock::Now(), 3600.0));
    // Starting from the same 7 in each frame is what lets a drop keep its column and speed.
    Chance chance(7);
    // A size of 420 by 500 gives 210000 / 21000 = 10 drops.
    for (int left = static_cast<int>(size.x * size.y / room); left > 0; --left) {
        const float across = chance.Between(-0.5f, 0.5f) * size.x;
        const float fallen = std::fmod(time * chance.Between(1.1f, 1.7f) + chance.Between(0, 1), 1.0f);
        const Vec2 top = Vec2{across, size.y * (0.5f - fallen)} + drop * (fallen * 3);
        // Full strength lasts for three quarters of the fall; at 0.9 the factor is 4 * 0.1 = 0.4,
        // and it reaches 0 at the end.
        const Color head{0.85f, 0.93f, 1, 0.85f * std::min(1.0f, 4 * (1 - fallen))};
        batcher.Quad(Texture::White(), {top, plain, head.WithAlpha(0)}, {top + thickness, plain, head.WithAlpha(0)},
                     {top + drop + thickness, plain, head}, {top + drop, plain, head});
    }
}
