// One frame of the game, in its fixed order:
// clocks, input and platform events, fixed steps, starts, per-frame steps, routines, animation and particles,
// late steps, layout and drawing, end-of-frame waits, destruction. Scenes that have been loaded wake at its end and
// start with the next one: each of the two takes its time.
#pragma once

#include "engine/time/FrameSteps.h"

// Runs one frame. A driven clock moves by `seconds`.
void RunFrame(double seconds = 1.0 / 30);
