/*
 * Spawn starts a routine that adds sprites to `flying` over several frames, and OnUpdate carries
 * each one through its phases by its own age: it drifts until SPREAD_TIME, stands until
 * START_SUCKING_TOWARD_DEST, then bends towards the target and is erased on arrival. Draw paints
 * whatever is in the list, reusing one `picture`.
 */
#include "ui/effects/SpriteSpawner.h"

#include <cmath>
#include <numbers>

#include "engine/base/Random.h"
#include "engine/time/Clock.h"
#include "ui/effects/Painter.h"

REGISTER(SpriteSpawner);

namespace {

// In units of a screen 1920 high.
constexpr float spreadSpeed = 900;
constexpr float finalSpeed = 3800;
constexpr float arrivalDistance = 70;
constexpr float turnRate = 3;  // how fast the pull takes over, a second

// The root spreads the points evenly over the area; without it they would crowd at the centre. A
// random value of 0.25 gives radius 0.5, the circle that holds a quarter of the area.
Vec2 InUnitCircle() {
    const float angle = Random::Between(0, 2 * std::numbers::pi_v<float>);
    return Vec2{std::cos(angle), std::sin(angle)} * std::sqrt(Random::Value());
}

}  // namespace

void SpriteSpawner::Describe(Class<SpriteSpawner>& c) { c.Include<Drawable>(); }

void SpriteSpawner::Spawn(Vec2 from, Vec2 to, std::string_view spriteName, int amount, float maxAnimTime) {
    Start(Stream({.image = spriteName, .position = Host().ToLocal(from), .target = Host().ToLocal(to), .velocity = {}},
                 amount, maxAnimTime));
}

// One a frame at most.
Routine SpriteSpawner::Stream(SpawnedSprite first, int amount, float maxAnimTime) {
    const double end = Clock::RealNow() + maxAnimTime;
    for (int i = 0; i < amount && Clock::RealNow() <= end; ++i) {
        flying.push_back(first);
        flying.back().velocity = InUnitCircle() * spreadSpeed;
        co_await NextFrame();
    }
}

void SpriteSpawner::OnUpdate() {
    const float seconds = Clock::UnscaledDelta();
    for (SpawnedSprite& sprite : flying) {
        sprite.age += seconds;
        // A waiting sprite stands still but keeps its velocity, from which the blend towards the
        // target later starts.
        const bool isWaiting = sprite.age >= SPREAD_TIME && sprite.age < START_SUCKING_TOWARD_DEST;
        if (!isWaiting) sprite.position += sprite.velocity * seconds;
        if (sprite.age < START_SUCKING_TOWARD_DEST) continue;
        const Vec2 way = sprite.target - sprite.position;
        const Vec2 pull = way * (finalSpeed / std::max(way.Length(), 1.0f));
        // The exponent makes the turn independent of the frame rate: a frame of 1/60 second keeps
        // exp(-0.05), about 95 percent, of the old velocity.
        sprite.velocity = Lerp(pull, sprite.velocity, std::exp(-turnRate * seconds));
    }
    // Tested only after the wait, or a sprite with a near target would vanish while bursting out.
    // At 3800 a second, a frame of 1/60 second moves about 63 units, less than the 140 across the
    // arrival circle.
    std::erase_if(flying, [](const SpawnedSprite& sprite) {
        return sprite.age >= START_SUCKING_TOWARD_DEST && (sprite.target - sprite.position).Length() < arrivalDistance;
    });
}

void SpriteSpawner::Draw(Batcher& batcher) {
    Painter painter(batcher);
    for (const SpawnedSprite& sprite : flying) {
        picture.image = sprite.image;
        painter.Draw(picture, Affine::Make(sprite.position, 0, {0.6f, 0.6f}));
    }
}
