// Fingers, mouse and keys. Positions are pixels from the lower left corner.
#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/base/Geometry.h"
#include "engine/platform/Window.h"

class TouchArea;

// The mouse, while its button is down, is a finger like any other.
struct Finger {
    int pointer = 0;
    Vec2 position;
    Vec2 start;
    Vec2 moved;  // in this frame
};

namespace Input {

std::span<const Finger> Fingers();  // on the screen now, the first one down first
bool IsHeld();
bool WasPressed();  // a finger came down in this frame, wherever it was
Vec2 Position();    // where the first finger is, or was last
float Wheel();      // turns in this frame

// In this frame, by the name of the key. The device's back key and Escape are one.
bool WasKeyPressed(std::string_view key);
constexpr std::string_view backKey = "Back";
std::string_view Typed();

// Off: things on the screen feel no touches.
void SetTouchEnabled(bool enabled);
// The uppermost touch area at that place. Those in panels that are closed to touches don't count.
TouchArea* TopAt(Vec2 position);

// Reads the events of this frame. The application's own go to the world; a wish to quit is kept.
void Step();
bool IsQuitWanted();
// An event as if it came from the window, for the next step.
void Post(WindowEvent event);
void Reset();

}  // namespace Input
