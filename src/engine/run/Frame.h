// One frame of the game, in its fixed order:
// clocks, input and platform events, fixed steps, starts, per-frame steps, routines, animation and particles,
// late steps, layout and drawing, end-of-frame waits, destruction. Scenes that have been loaded wake at its end and
// start with the next one: each of the two takes its time.
#pragma once

#include <functional>

enum class FramePhase { Begin, Input, Animate, Draw };

// Runs one frame. A driven clock moves by `seconds`.
void RunFrame(double seconds = 1.0 / 30);

// Adds to a phase, after what is there: the window's events, the animation of all clips, the drawing.
void OnFrame(FramePhase phase, std::function<void()> step);
void ClearFrameSteps();
