// The two halves of a jet of water along a row: the splash stretches out and runs off, the drops race ahead of it.
#include "core/tween/MyTween.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/time/Clock.h"

namespace {

// Runs its object along x from the local origin until it has passed `endX`, then stops the drops.
// With the default speed and end that takes about one second.
class WaterStripeParticlesMovement : public Component {
  public:
    void OnCreate() override {
        drops = Host().Get<ParticleSystem>();
        if (drops) drops->Stop();
    }

    // Going back to the origin matters when the object is used again: left beyond `endX`, it would
    // count as arrived and OnUpdate would stop the drops at once.
    void OnSpawnMsg() {
        if (drops) drops->Play();
        Host().SetPosition({});
    }

    void OnUpdate() override {
        const Vec2 place = Host().Position();
        // The sign of `endX` chooses the direction of the test, so -300 is reached once x falls
        // below it. With zero neither side holds and the object keeps moving.
        const bool hasArrived = (endX > 0 && place.x > endX) || (endX < 0 && place.x < endX);
        if (!hasArrived) return Host().SetPosition({place.x + speed * Clock::Delta(), place.y});
        if (drops) drops->Stop();
    }

    static void Describe(Class<WaterStripeParticlesMovement>& c) {
        c.Field("speed", &WaterStripeParticlesMovement::speed);
        c.Field("endX", &WaterStripeParticlesMovement::endX);
        c.Handler("OnSpawnMsg", &WaterStripeParticlesMovement::OnSpawnMsg);
    }

  private:
    float speed = 300;  // units a second, with the sign of `endX`
    float endX = 300;
    Handle<ParticleSystem> drops;
};
REGISTER(WaterStripeParticlesMovement);

// Two tweens in a chain, restarted by each enabling: the width grows from zero in 0.2 seconds,
// then the sprite slides 400 units in 0.3, if the defaults stand.
class WaterStripeSplashSpriteMovement : public Component {
  public:
    // Read once at creation, because OnEnable sets the width to zero and a later reading could
    // catch a collapsed or half-grown scale.
    void OnCreate() override { wholeScale = Host().Scale(); }

    void OnEnable() override {
        Host().SetScale({0, wholeScale.y});
        Host().SetPosition({});
        // Runs when the growth is complete, so the slide is measured from where the object stands
        // at that moment.
        const auto runOff = [this] {
            MyTween::MoveXTo(*this, Host().Position().x + endPosXBy, moveTime,
                             {.ease = Ease::linear, .coordinateSystem = CoordinateSystem::Local});
        };
        MyTween::ScaleXTo(*this, wholeScale.x, expandTime, {.ease = Ease::linear, .OnComplete = runOff});
    }

    static void Describe(Class<WaterStripeSplashSpriteMovement>& c) {
        c.Field("expandTime", &WaterStripeSplashSpriteMovement::expandTime);
        c.Field("moveTime", &WaterStripeSplashSpriteMovement::moveTime);
        c.Field("endPosXBy", &WaterStripeSplashSpriteMovement::endPosXBy);
    }

  private:
    float expandTime = 0.2f;  // seconds
    float moveTime = 0.3f;
    float endPosXBy = 400;
    Vec2 wholeScale;
};
REGISTER(WaterStripeSplashSpriteMovement);

}  // namespace
