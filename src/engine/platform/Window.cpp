/*
 * Keeps one window and its OpenGL ES context in variables of this file, and turns SDL's events
 * into WindowEvents. Open starts the video, finds a place, makes window and context and reads the
 * size; the other calls work on that state and check for the window where they need it. PollEvents
 * passes what SDL has queued through Translate, which either changes the state here (size, shape,
 * context, background) or calls the receiver. Places are in the display's units; size, pointers
 * and pictures are in pixels, counted from the lower left corner.
 */
#include "engine/platform/Window.h"

#include <GLES2/gl2.h>
#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <string_view>
#include <vector>

#include "engine/base/Log.h"

namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
bool isOffscreen = false;
bool isAway = false;  // in the background
// Goes up with each context that Open makes, and when a phone replaces the context under a living
// window.
int contextNumber = 0;
// A phone's until a window opens or SetSize is called. It outlives Close, so layout has a size to
// work with at any time.
Vec2 size{1080, 1920};
Rect safeMargins;
std::optional<WindowPlace> wantedPlace;
WindowPlace refused;  // whoever manages the windows insists on this shape

// Width by height.
constexpr float tallPhone = 9.0f / 21;
constexpr float phone = 9.0f / 16;
constexpr float tablet = 3.0f / 4;

// The video and its graphics library stay loaded until the process ends: drivers can't be unloaded cleanly.
bool StartVideo(bool offscreen) {
    // The first start decides the driver: later calls return here, whatever `offscreen` they pass.
    if (SDL_WasInit(SDL_INIT_VIDEO)) return true;
    if (offscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    // Otherwise SDL would report a touch a second time as a mouse, and one finger would act as
    // pointer 0 as well as under its own number. The next hint stops the same in the other
    // direction.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // The back button then arrives as a key, where Android would otherwise leave the game by
    // itself.
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    // SDL would turn an interrupt from the terminal into a quit event, which waits for the next
    // PollEvents. Without its handlers the signal ends the process as usual.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) return false;
    // SDL reads these attributes when it makes the window and the context, so they have to be set
    // before either.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
    return SDL_GL_LoadLibrary(nullptr) == 0;
}

WindowPlace FreeArea(int display) {
    // Stands as it is where SDL can't tell the bounds.
    SDL_Rect free{0, 0, 1080, 1920};
    SDL_GetDisplayUsableBounds(display, &free);
    return {free.x, free.y, free.w, free.h};
}

// Shrinks to fit, never enlarges, keeps the proportions and centres the result. In free room of
// 1920x1080 at 0, 0 a wish for 1080x1920 gets the scale 0.5625: 607x1080, at x = (1920 - 607) / 2
// = 656 and y = 0.
WindowPlace FitInto(const WindowPlace& free, int width, int height) {
    const float scale = std::min({1.0f, static_cast<float>(free.width) / static_cast<float>(width),
                                  static_cast<float>(free.height) / static_cast<float>(height)});
    const auto scaled = [scale](int length) { return static_cast<int>(static_cast<float>(length) * scale); };
    return {free.x + (free.width - scaled(width)) / 2, free.y + (free.height - scaled(height)) / 2, scaled(width),
            scaled(height)};
}

// Displays come and go, and what lies outside of them can't be moved back.
bool IsOnDisplay(const WindowPlace& place) {
    for (int display = 0; display < SDL_GetNumVideoDisplays(); ++display) {
        const WindowPlace free = FreeArea(display);
        // The whole place has to lie on one display; a window that straddles two of them doesn't
        // count.
        if (place.x >= free.x && place.y >= free.y && place.x + place.width <= free.x + free.width &&
            place.y + place.height <= free.y + free.height) {
            return true;
        }
    }
    return false;
}

// A size from the options beats the remembered place, which is used unchanged if it still fits.
// All else is fitted into the first display.
WindowPlace PlaceOnDisplay(const WindowOptions& options) {
    const bool hasOwnSize = options.width > 0;
    if (!hasOwnSize && wantedPlace && IsOnDisplay(*wantedPlace)) return *wantedPlace;
    constexpr int titleShare = 14;  // of the height, for the frame around the window
    WindowPlace free = FreeArea(0);
    const int title = free.height / titleShare;
    free.y += title;
    free.height -= title;
    if (hasOwnSize) return FitInto(free, options.width, options.height);
    // As high as the room allows, in a phone's shape. On a free 1920x1080 the title takes 1080 /
    // 14 = 77, which leaves 1003 for the height and 564 for the width.
    return FitInto(free, static_cast<int>(static_cast<float>(free.height) * phone), free.height);
}

bool Fail(const char* what) {
    // Logged before closing, since SDL calls made by Close could replace the error text.
    Log::Error("No window: ", what, ": ", SDL_GetError());
    Window::Close();
    return false;
}

void ReadSize() {
    int width = 0;
    int height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    size = {static_cast<float>(width), static_cast<float>(height)};
}

// From the window's own units, which on dense displays are not pixels.
Vec2 FromMouse(int x, int y) {
    int width = 1;
    int height = 1;
    SDL_GetWindowSize(window, &width, &height);
    // SDL counts y downwards from the top, the game upwards from the bottom. With 540x960 units
    // for 1080x1920 pixels, the mouse at 270, 240 is at 540, 1920 - 480 = 1440.
    return {static_cast<float>(x) * size.x / static_cast<float>(std::max(width, 1)),
            size.y - static_cast<float>(y) * size.y / static_cast<float>(std::max(height, 1))};
}

// SDL gives fingers as shares of the window from 0 to 1, so only y needs turning round.
Vec2 FromFinger(const SDL_TouchFingerEvent& finger) { return {finger.x * size.x, (1 - finger.y) * size.y}; }
// The low 16 bits of SDL's number plus 1: from 1 to 65536, so that no finger is taken for the
// mouse, which is 0.
int FingerNumber(const SDL_TouchFingerEvent& finger) { return 1 + static_cast<int>(finger.fingerId & 0xffff); }

// A phone's always does, and so does one that was made as large as can be.
bool FillsDisplay() {
    constexpr unsigned filling = SDL_WINDOW_MAXIMIZED | SDL_WINDOW_FULLSCREEN_DESKTOP;
    SDL_Rect display{};
    SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(window), &display);
    int width = 0;
    SDL_GetWindowSize(window, &width, nullptr);
    // The width is compared as well, for a window that covers the display without carrying either
    // flag.
    return (SDL_GetWindowFlags(window) & filling) || width >= display.w;
}

// Between a tall phone's and a tablet's. Who insists on another shape gets it.
void KeepShape(int width, int height) {
    const float tall = static_cast<float>(height);
    // The height stays and the width gives way. At 1920x1080 the width may lie between 462 and
    // 810, so it becomes 810. The cut to a whole number makes the result stable: 462 is clamped to
    // 462.86 and cut to 462 again, so nothing more is asked.
    const int held = static_cast<int>(std::clamp(static_cast<float>(width), tall * tallPhone, tall * tablet));
    const bool isRefused = refused.width == width && refused.height == height;
    if (held == width || isRefused || isOffscreen || FillsDisplay()) return;
    // Noted before asking. If the same size comes back, the wish was overruled, and isRefused ends
    // what would otherwise be an endless exchange with the window manager.
    refused = {0, 0, width, height};
    SDL_SetWindowSize(window, held, height);
}

using Receive = std::function<void(const WindowEvent&)>;
using Kind = WindowEvent::Kind;

void TranslateWindowEvent(const SDL_WindowEvent& event, const Receive& receive) {
    switch (event.event) {
        // Changes of size aren't passed on to the receiver: Size() simply gives the new one from
        // here on.
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            return ReadSize();
        case SDL_WINDOWEVENT_RESIZED:
            return KeepShape(event.data1, event.data2);
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            return receive({Kind::FocusGained, 0, {}, {}});
        case SDL_WINDOWEVENT_FOCUS_LOST:
            return receive({Kind::FocusLost, 0, {}, {}});
        default:
            return;
    }
}

void Translate(const SDL_Event& event, const Receive& receive) {
    const auto pointer = [&receive](Kind kind, int number, Vec2 position) { receive({kind, number, position, {}}); };
    const auto plain = [&receive](Kind kind) { receive({kind, 0, {}, {}}); };
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT)
                pointer(Kind::PointerDown, 0, FromMouse(event.button.x, event.button.y));
            return;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                pointer(Kind::PointerUp, 0, FromMouse(event.button.x, event.button.y));
            return;
        // Comes with or without a pressed button, so the receiver has to know by itself whether
        // the pointer is down.
        case SDL_MOUSEMOTION:
            return pointer(Kind::PointerMove, 0, FromMouse(event.motion.x, event.motion.y));
        case SDL_MOUSEWHEEL:
            return pointer(Kind::Wheel, 0, {event.wheel.preciseX, event.wheel.preciseY});
        case SDL_FINGERDOWN:
            return pointer(Kind::PointerDown, FingerNumber(event.tfinger), FromFinger(event.tfinger));
        case SDL_FINGERUP:
            return pointer(Kind::PointerUp, FingerNumber(event.tfinger), FromFinger(event.tfinger));
        case SDL_FINGERMOTION:
            return pointer(Kind::PointerMove, FingerNumber(event.tfinger), FromFinger(event.tfinger));
        case SDL_KEYDOWN:
            // A held key counts once, except for backspace, which goes on deleting.
            if (event.key.repeat && event.key.keysym.sym != SDLK_BACKSPACE) return;
            return receive({Kind::KeyDown, 0, {}, SDL_GetKeyName(event.key.keysym.sym)});
        case SDL_TEXTINPUT:
            return receive({Kind::TextTyped, 0, {}, event.text.text});
        case SDL_QUIT:
            // Closed from the background: without this PollEvents would go back to sleep and the
            // loop of frames would never see the quit.
            isAway = false;
            return plain(Kind::Quit);
        case SDL_APP_WILLENTERBACKGROUND:
            // The receiver still hears of the pause before PollEvents falls asleep, as the flag is
            // only looked at once the queue is empty.
            isAway = true;
            return plain(Kind::Pause);
        case SDL_APP_DIDENTERFOREGROUND:
            isAway = false;
            return plain(Kind::Resume);
        case SDL_APP_LOWMEMORY:
            return plain(Kind::LowMemory);
        case SDL_RENDER_DEVICE_RESET:  // a phone has taken the old one away while the game slept
            // The window is still the same, but Close must delete the new context, and the number
            // tells others that what they made for the old one is gone.
            context = SDL_GL_GetCurrentContext();
            ++contextNumber;
            return;
        case SDL_WINDOWEVENT:
            return TranslateWindowEvent(event.window, receive);
        default:
            return;
    }
}

}  // namespace

namespace Window {

// Where nobody could see it, video starts all the same.
bool HasDisplay() {
    // The question itself starts the video, with the driver that SDL picks, and that driver then
    // stays.
    if (!StartVideo(false)) return false;
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver != "offscreen" && driver != "dummy";
}

void OpenAt(const WindowPlace& place) { wantedPlace = place; }

std::optional<WindowPlace> Place() {
    // A window that fills the display has no place worth remembering: reopened there, it would
    // look maximized without being so.
    if (!window || isOffscreen || FillsDisplay()) return {};
    WindowPlace place;
    SDL_GetWindowPosition(window, &place.x, &place.y);
    SDL_GetWindowSize(window, &place.width, &place.height);
    return place;
}

bool Open(const WindowOptions& options) {
    // A second opening replaces the first, so there is at most one window and one context.
    Close();
    // HasDisplay isn't asked for an offscreen run, because it would start the video with the
    // ordinary driver before the offscreen one could be chosen.
    if (!options.offscreen && !HasDisplay()) return Fail("there is no display");
    if (!StartVideo(options.offscreen)) return Fail("video does not start");
    unsigned flags = SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_RESIZABLE;
    if (options.fullscreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    const WindowPlace unseen{0, 0, options.width > 0 ? options.width : 1080,
                             options.height > 0 ? options.height : 1920};
    const WindowPlace place = options.offscreen ? unseen : PlaceOnDisplay(options);
    window = SDL_CreateWindow(options.title.c_str(), place.x, place.y, place.width, place.height, flags);
    if (!window) return Fail("it can't be made");
    context = SDL_GL_CreateContext(window);
    if (!context) return Fail("it has no OpenGL ES 2");
    ++contextNumber;
    // Applies to the current context, so it comes after its creation. At 1 ShowFrame waits for the
    // display, which sets the pace of a visible game; at 0 an unseen one runs freely.
    SDL_GL_SetSwapInterval(options.offscreen ? 0 : 1);
    isOffscreen = options.offscreen;
    // SDL can start with text input switched on; typing is reported once OpenKeyboard asks for it.
    SDL_StopTextInput();
    ReadSize();
    return true;
}

// The context goes before the window it draws to. Harmless when nothing is open, and the video
// itself keeps running for the next Open.
void Close() {
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    context = nullptr;
    window = nullptr;
}

bool IsOpen() { return context != nullptr; }
int ContextNumber() { return contextNumber; }

Vec2 Size() { return size; }

void SetSize(Vec2 newSize) {
    size = newSize;
    if (window) SDL_SetWindowSize(window, static_cast<int>(newSize.x), static_cast<int>(newSize.y));
}

// The margins borrow a Rect, but its max holds the widths at the right and the top, not a corner.
// With 60 below and 90 above on 1080x1920 the area runs from 0, 60 to 1080, 1830.
Rect SafeArea() { return {safeMargins.min, size - safeMargins.max}; }

void SetSafeMargins(float left, float bottom, float right, float top) { safeMargins = {{left, bottom}, {right, top}}; }

// SDL_WaitEvent gets null here, so it leaves the event that wakes it in the queue, and the next
// round translates it like any other. The receiver is called from within, in the order of the
// events.
void PollEvents(const Receive& receive) {
    if (!window) return;
    SDL_Event event;
    // Away in the background the whole game sleeps here: no frame runs until it comes back or is closed.
    do {
        while (SDL_PollEvent(&event)) Translate(event, receive);
    } while (isAway && SDL_WaitEvent(nullptr));
}

void ShowFrame() {
    if (!window) return;
    SDL_GL_SwapWindow(window);
    // Nothing waits for an unseen picture: the driver would keep the work of hundreds of frames.
    if (isOffscreen) glFinish();
}

void HideSystemBars() {
    if (window) SDL_SetWindowFullscreen(window, SDL_WINDOW_FULLSCREEN);
}

void KeepAwake(bool awake) {
    if (window) awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void OpenKeyboard(bool open) {
    // Governs TextTyped alone; KeyDown comes either way.
    if (window) open ? SDL_StartTextInput() : SDL_StopTextInput();
}

bool SavePicture(const std::string& path) {
    if (!window) return false;
    const int width = static_cast<int>(size.x);
    const int height = static_cast<int>(size.y);
    // Four bytes for each pixel also keep every row on OpenGL's default alignment of 4, so the
    // rows arrive without gaps.
    const std::size_t row = static_cast<std::size_t>(width) * 4;
    std::vector<std::uint8_t> upsideDown(row * static_cast<std::size_t>(height));
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.data());

    SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_RGBA32);
    if (!picture) return false;
    for (int y = 0; y < height; ++y) {
        auto* target = static_cast<std::uint8_t*>(picture->pixels) + static_cast<std::ptrdiff_t>(y) * picture->pitch;
        // OpenGL delivers the lowest row first, a picture begins with the top one: of 1920 rows,
        // row 0 is copied from row 1919. Row by row also because the surface's pitch may be wider
        // than the pixels need.
        std::memcpy(target, &upsideDown[row * static_cast<std::size_t>(height - 1 - y)], row);
        // Blending leaves any alpha behind, and a PNG would show it as holes; so each pixel is
        // made opaque.
        for (std::size_t x = 3; x < row; x += 4) target[x] = 255;
    }
    const bool isSaved = IMG_SavePNG(picture, path.c_str()) == 0;
    SDL_FreeSurface(picture);
    if (!isSaved) Log::Error("Picture \"", path, "\" can't be written: ", SDL_GetError());
    return isSaved;
}

// Takes the same pixels from the lower left as Size and the pointers, cut to whole ones. Without a
// window the answer is black with alpha 0.
Color PixelAt(Vec2 position) {
    std::uint8_t pixel[4] = {};
    if (window)
        glReadPixels(static_cast<int>(position.x), static_cast<int>(position.y), 1, 1, GL_RGBA, GL_UNSIGNED_BYTE,
                     pixel);
    return {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, pixel[3] / 255.0f};
}

}  // namespace Window
