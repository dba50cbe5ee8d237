/*
 * Tells whether a marked screen is shown and at rest: enabled components share one count, and
 * showing, hiding or holding a touch restarts the second that has to pass first.
 */
#include "engine/run/StillScreen.h"

#include "engine/input/Input.h"
#include "engine/time/Clock.h"

REGISTER(StillScreen);

namespace {

constexpr double restlessSeconds = 1;  // in which screens slide in and lists roll on
int shownCount = 0;
double lastMoved = 0;

}  // namespace

bool StillScreen::IsAnyShown() { return shownCount > 0 && Clock::RealNow() > lastMoved + restlessSeconds; }

void StillScreen::OnEnable() {
    ++shownCount;
    lastMoved = Clock::RealNow();
}

void StillScreen::OnUpdate() {
    if (Input::IsHeld()) lastMoved = Clock::RealNow();
}

void StillScreen::OnDisable() {
    --shownCount;
    lastMoved = Clock::RealNow();
}
