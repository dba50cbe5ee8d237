/*
 * Runs an endless routine that lets both hands rest, then turns them by a fixed step. The rest of
 * 0.8 and the turn of 0.2 seconds make one beat of about a second.
 */
#include "ui/widgets/ClockAnimator.h"

#include "core/tween/Easing.h"
#include "engine/time/Clock.h"

REGISTER(ClockAnimator);

void ClockAnimator::Describe(Class<ClockAnimator>& c) {
    c.Field("shortHandPivot", &ClockAnimator::shortHandPivot);
    c.Field("longHandPivot", &ClockAnimator::longHandPivot);
}

void ClockAnimator::OnEnable() {
    shortHandAngle = longHandAngle = 0;
    shortHandPivot->SetRotation(0);
    longHandPivot->SetRotation(0);
    Start(Tick());
}

Routine ClockAnimator::Tick() {
    constexpr float rest = 0.8f, turn = 0.2f;
    const EasingFunction curve = GetEasingFunction(Ease::easeOutBack);
    while (true) {
        co_await Seconds(rest);
        for (float passed = 0; passed < turn; passed += Clock::Delta()) {
            const float way = curve(passed / turn);
            shortHandPivot->SetRotation(shortHandAngle - shortHandIncrement * way);
            // Measured from the angle before the turn, so the curve may overshoot and come back
            // without adding up errors.
            longHandPivot->SetRotation(longHandAngle - longHandIncrement * way);
            co_await NextFrame();
        }
        // The last frame rarely meets the end of the curve, so the hands are set to the exact
        // angle: after one beat -30 and -90.
        shortHandAngle -= shortHandIncrement;
        longHandAngle -= longHandIncrement;
        shortHandPivot->SetRotation(shortHandAngle);
        longHandPivot->SetRotation(longHandAngle);
    }
}
