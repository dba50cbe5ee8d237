/*
 * Makes a cloud flicker in greys for short spells, with a quiet wait before each and a fade back
 * after it. OnCreate keeps the sprite's colour, and OnEnable restores it, draws a new noise phase
 * and starts the endless routine.
 */
#include "map/life/RumblyCloud.h"

#include "engine/animation/Noise.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"
#include "ui/utils/UIUtils.h"

REGISTER(RumblyCloud);

void RumblyCloud::Describe(Class<RumblyCloud>& c) {
    c.Field("minIdleTime", &RumblyCloud::minIdleTime);
    c.Field("maxIdleTime", &RumblyCloud::maxIdleTime);
    c.Field("minRumbleTime", &RumblyCloud::minRumbleTime);
    c.Field("maxRumbleTime", &RumblyCloud::maxRumbleTime);
    c.Field("maxRumbleWhiteness", &RumblyCloud::maxRumbleWhiteness);
    c.Field("noiseSpeed", &RumblyCloud::noiseSpeed);
}

// The alpha is set to 1, so a sprite that is transparent at creation still comes back opaque.
void RumblyCloud::OnCreate() { originalColor = Host().Get<Sprite>()->color.WithAlpha(1); }

void RumblyCloud::OnEnable() {
    noisePhase = Random::Between(0, 1000);
    Host().Get<Sprite>()->color = originalColor;
    Start(Rumble());
}

Routine RumblyCloud::Rumble() {
    Sprite& cloud = *Host().Get<Sprite>();
    // Red stands for the brightness: from 0.6 with a whiteness of 1, noise of 0.5 gives 0.6 + 0.5
    // * 0.4 = 0.8.
    const float whiteRange = maxRumbleWhiteness - originalColor.r;
    while (true) {
        co_await Seconds(Random::Between(minIdleTime, maxIdleTime));
        for (float left = Random::Between(minRumbleTime, maxRumbleTime); left > 0; left -= Clock::Delta()) {
            const float grey = originalColor.r + Noise(noisePhase, noisePhase + 124.79f) * whiteRange;
            cloud.color = {grey, grey, grey, originalColor.a};
            noisePhase += noiseSpeed * Clock::Delta();
            co_await NextFrame();
        }
        constexpr float fade = 0.5f;
        UIUtils::ColorTo(cloud, originalColor, fade);
        // Waits out the fade, so that the loop doesn't go on while the colour is still being
        // changed.
        co_await Seconds(fade);
    }
}
