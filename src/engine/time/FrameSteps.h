// What the engine's parts do in each frame, between the steps of the objects (engine/run/Frame.h).
#pragma once

#include <functional>

enum class FramePhase { Begin, Input, Animate, Draw };

// Adds to a phase, after what is there: the window's events, the animation of all clips, the drawing.
void OnFrame(FramePhase phase, std::function<void()> step);
void RunFrameSteps(FramePhase phase);
void ClearFrameSteps();
