/*
 * Adds speed times the length of the frame to four offsets, so that the water drifts equally fast
 * at any frame rate. The offsets grow without being wrapped, and the sea reads them when it draws
 * its waves.
 */
#include "map/sea/WaterTextureAnimator.h"

#include "engine/time/Clock.h"

REGISTER(WaterTextureAnimator);

void WaterTextureAnimator::Describe(Class<WaterTextureAnimator>& c) {
    c.Field("distortionMap1ScrollSpeed", &WaterTextureAnimator::distortionMap1ScrollSpeed);
    c.Field("distortionMap2ScrollSpeed", &WaterTextureAnimator::distortionMap2ScrollSpeed);
    c.Field("waves1ScrollSpeed", &WaterTextureAnimator::waves1ScrollSpeed);
    c.Field("waves2ScrollSpeed", &WaterTextureAnimator::waves2ScrollSpeed);
}

void WaterTextureAnimator::OnUpdate() {
    const float seconds = Clock::Delta();
    distortion1 += distortionMap1ScrollSpeed * seconds;
    distortion2 += distortionMap2ScrollSpeed * seconds;
    waves1 += waves1ScrollSpeed * seconds;
    waves2 += waves2ScrollSpeed * seconds;
}
