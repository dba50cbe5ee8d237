/*
 * Runs a spider through an endless cycle of two moves, each starting the other when it completes.
 * Launch picks an x and a delay and moves to a random height; Arrive shakes the spider and brings
 * it back to originalY, from where Launch goes on. OnStart has to record originalY first, since
 * both moves rely on it.
 */
#include "map/life/SpiderMotion.h"

#include "core/tween/MyTween.h"
#include "engine/base/Random.h"
#include "ui/effects/ShakeObject.h"

REGISTER(SpiderMotion);

void SpiderMotion::Describe(Class<SpiderMotion>& c) {
    c.Field("maxX", &SpiderMotion::maxX);
    c.Field("minTime", &SpiderMotion::minTime);
    c.Field("maxTime", &SpiderMotion::maxTime);
    c.Field("minDelay", &SpiderMotion::minDelay);
    c.Field("maxDelay", &SpiderMotion::maxDelay);
    c.Field("minY", &SpiderMotion::minY);
    c.Field("maxY", &SpiderMotion::maxY);
    c.Field("shakeTime", &SpiderMotion::shakeTime);
    c.Field("shakeObject", &SpiderMotion::shakeObject);
}

void SpiderMotion::OnStart() {
    originalY = Host().Position().y;
    if (shakeObject) shakeObject->SetEnabled(false);
    Launch();
}

void SpiderMotion::Launch() {
    if (shakeObject) shakeObject->Host().SetRotation(0);
    Host().SetPosition({Random::Between(-maxX, maxX), originalY});
    // Drawn once and handed on to Arrive, so the way back takes as long as the way there.
    const float time = Random::Between(minTime, maxTime);
    MyTween::MoveYTo(*this, Random::Between(minY, maxY), time,
                     {.delay = Random::Between(minDelay, maxDelay),
                      .ease = Ease::easeInOutCubic,
                      .OnComplete = [this, time] { Arrive(time); },
                      .useRealTime = true,
                      .coordinateSystem = CoordinateSystem::Local});
}

void SpiderMotion::Arrive(float time) {
    Start(Shake());
    // The delay equals the time that Shake waits, so the climb begins as the shaking ends. Keep
    // the two together.
    MyTween::MoveYTo(*this, originalY, time,
                     {.delay = shakeTime,
                      .ease = Ease::easeInOutCubic,
                      .OnComplete = [this] { Launch(); },
                      .useRealTime = true,
                      .coordinateSystem = CoordinateSystem::Local});
}

// Switched off, it lies in its rest pose again.
Routine SpiderMotion::Shake() {
    if (!shakeObject) co_return;
    shakeObject->SetEnabled(true);
    co_await RealSeconds(shakeTime);
    // The handle is checked again, as its object may have gone during the wait.
    if (shakeObject) shakeObject->SetEnabled(false);
}
