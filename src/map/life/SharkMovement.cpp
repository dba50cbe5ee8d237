/*
 * Moves a fin along a spline, waits for a random time at the end, and begins again from an end
 * drawn by lot. The position t runs from 0 to 1, or from 1 to 0 in reverse. ChooseDirection sets t
 * and the flip, Swim advances t in an endless routine, and Place turns it into a position and a
 * rotation.
 */
#include "map/life/SharkMovement.h"

#include <numbers>

#include "engine/animation/Noise.h"
#include "engine/animation/Spline.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"
#include "map/life/HideMapWhenNotVisibleContainer.h"

REGISTER(SharkMovement);

void SharkMovement::Describe(Class<SharkMovement>& c) {
    c.Field("spline", &SharkMovement::spline);
    c.Field("minSpeed", &SharkMovement::minSpeed);
    c.Field("maxSpeed", &SharkMovement::maxSpeed);
    c.Field("noiseSpeed", &SharkMovement::noiseSpeed);
    c.Field("minTimeOffScreen", &SharkMovement::minTimeOffScreen);
    c.Field("maxTimeOffScreen", &SharkMovement::maxTimeOffScreen);
}

void SharkMovement::OnCreate() { HideMapWhenNotVisibleContainer::Add(Host()); }
void SharkMovement::OnDestroy() { HideMapWhenNotVisibleContainer::Remove(Host()); }

void SharkMovement::OnEnable() {
    ChooseDirection();
    Start(Swim());
}

// The fin is drawn heading left; turned half round it would stand on its head.
void SharkMovement::ChooseDirection() {
    isInReverse = Random::Below(2) == 0;
    t = isInReverse ? 1 : 0;
    Host().SetScale(Vec2{1, isInReverse ? -1.0f : 1.0f});
}

Routine SharkMovement::Swim() {
    // This replaces the end that ChooseDirection set, while the direction drawn there still holds.
    t = Random::Value();  // the first time it is under way already
    co_await NextFrame();
    spline->Refresh();
    while (true) {
        noisePhase += noiseSpeed * Clock::Delta();
        // The noise shifts the pace between the two limits; at 0.07 the whole path takes about 14
        // seconds.
        const float speed = minSpeed + Noise(noisePhase, noisePhase + 132.431f) * (maxSpeed - minSpeed);
        t += speed * Clock::Delta() * (isInReverse ? -1.0f : 1.0f);
        if (t >= 1 || t <= 0) {
            co_await Seconds(Random::Between(minTimeOffScreen, maxTimeOffScreen));
            // t is now exactly 0 or 1, and the next pass moves it inwards before testing it again.
            ChooseDirection();
        }
        Place();
        co_await NextFrame();
    }
}

void SharkMovement::Place() {
    Host().SetWorldPosition(spline->At(t));
    const Vec2 step = Host().Position() - prevPos;
    prevPos = Host().Position();
    // Both signs are turned because the drawing faces left: a step of (-1, 0) gives an angle of 0.
    // Without a step the last rotation stays.
    if (step != Vec2{}) Host().SetRotation(std::atan2(-step.y, -step.x) * 180 / std::numbers::pi_v<float>);
}
