/*
 * Runs a routine that waits until eyesClosed is set, then hides that object for 2 to 4 seconds and
 * shows it for 0.1.
 */
#include "ui/effects/BlinkEyes.h"

#include "engine/base/Random.h"

static const Registered<BlinkEyes> registered("BlinkEyes");

void BlinkEyes::Describe(Class<BlinkEyes>& c) { c.Field("eyesClosed", &BlinkEyes::eyesClosed); }

Routine BlinkEyes::Blink() {
    while (!eyesClosed) co_await NextFrame();
    while (eyesClosed) {
        eyesClosed->SetActive(false);
        co_await Seconds(Random::Between(MIN_TIME_EYES_OPEN, MAX_TIME_EYES_OPEN));
        // The object may go during the wait.
        if (eyesClosed) eyesClosed->SetActive(true);
        co_await Seconds(BLINK_TIME);
    }
}
