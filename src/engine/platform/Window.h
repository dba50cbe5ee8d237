// The window, or an unseen picture of the same kind, with its drawing context and its events.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/Geometry.h"

struct WindowOptions {
    std::string title;
    int width = 0;  // 0: a phone's, or what a display has room for
    int height = 0;
    bool offscreen = false;
    bool fullscreen = false;
};

struct WindowEvent {
    enum class Kind {
        PointerDown,
        PointerMove,
        PointerUp,
        Wheel,
        KeyDown,
        TextTyped,
        Quit,
        Pause,
        Resume,
        FocusGained,
        FocusLost,
        LowMemory
    };
    Kind kind;
    int pointer = 0;   // the mouse is 0, fingers count from 1
    Vec2 position;     // pixels from the lower left corner; turns of the wheel
    std::string text;  // what was typed, or the name of the key
};

// On the display, in its own units.
struct WindowPlace {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;
};

namespace Window {

bool HasDisplay();
// Where the next window without a size of its own opens, as far as the display still has that room.
void OpenAt(const WindowPlace& place);
// Of a window that somebody sees and that doesn't fill the display.
std::optional<WindowPlace> Place();

// False where there is no display or no OpenGL ES 2; the log says why.
bool Open(const WindowOptions& options);
void Close();
bool IsOpen();
int ContextNumber();  // another one after each opening: nothing made for the old is left

// In pixels. Without a window this is the size last set: layout and touches work in tests, too.
Vec2 Size();
void SetSize(Vec2 size);
// What no notch and no rounded corner hides.
Rect SafeArea();
void SetSafeMargins(float left, float bottom, float right, float top);

void PollEvents(const std::function<void(const WindowEvent&)>& receive);
void ShowFrame();
void KeepAwake(bool awake);
void HideSystemBars();  // of a phone; they come back for a moment when the player swipes from the edge
void OpenKeyboard(bool open);

// Writes what is drawn as PNG. A visible window has it only until ShowFrame, an unseen one keeps it.
bool SavePicture(const std::string& path);
Color PixelAt(Vec2 position);

}  // namespace Window
