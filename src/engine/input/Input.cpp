/*
 * Turns the window's events into calls on touch areas and components, and into answers about the
 * present frame. Step() clears what belonged to the last frame, then hands the posted events and
 * the window's own to Receive() in order. Down() ties a finger to the uppermost area under it; its
 * moves and its release go to that area wherever the finger is by then. All of it lives in
 * `state`, where `fingers` and `holds` share their indices and must grow and shrink together.
 */
#include "engine/input/Input.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Panel.h"
#include "engine/draw/Texture.h"
#include "engine/input/TouchArea.h"
#include "engine/object/World.h"
#include "engine/storage/Preferences.h"
#include "engine/time/Clock.h"

namespace {

// A finger that has moved further than this share of the screen's height drags and does not click.
constexpr float clickReach = 0.02f;

struct Hold {
    Handle<TouchArea> area;
    bool isDragging = false;
};

struct State {
    std::vector<Finger> fingers;
    std::vector<Hold> holds;  // beside `fingers`
    // Kept apart from `events`: what a handler posts while events are handled waits for the next
    // step.
    std::vector<WindowEvent> posted;
    std::vector<WindowEvent> events;  // of the step that runs
    std::vector<std::string> keys;
    std::string typed;
    Vec2 position;
    float wheel = 0;
    bool wasPressed = false;
    bool isTouchEnabled = true;
    bool isQuitWanted = false;
};
State state;

std::size_t IndexOf(int pointer) {
    // An unknown pointer gives the size of `fingers`, which the callers test for.
    const auto found = std::ranges::find(state.fingers, pointer, &Finger::pointer);
    return static_cast<std::size_t>(found - state.fingers.begin());
}

void Down(const WindowEvent& event) {
    if (IndexOf(event.pointer) < state.fingers.size()) return;
    state.wasPressed = true;
    state.fingers.push_back({event.pointer, event.position, event.position, {}});
    // With touches off the finger is still counted, but it holds nothing until it is lifted, even
    // if touches come back on.
    TouchArea* area = state.isTouchEnabled ? Input::TopAt(event.position) : nullptr;
    state.holds.push_back({area, false});
    if (area) area->Press(true);
}

void Move(const WindowEvent& event) {
    if (state.fingers.empty()) state.position = event.position;  // the mouse without a button
    const std::size_t index = IndexOf(event.pointer);
    if (index == state.fingers.size()) return;
    Finger& finger = state.fingers[index];
    const Vec2 step = event.position - finger.position;
    if (step == Vec2{}) return;
    finger.position = event.position;
    finger.moved += step;
    Hold& hold = state.holds[index];
    // Measured from the start, not along the way: 38.4 pixels on a screen 1920 high. Once
    // dragging, it stays so even when the finger returns.
    hold.isDragging |= (finger.position - finger.start).Length() > clickReach * Window::Size().y;
    if (TouchArea* area = hold.area.Get(); area && state.isTouchEnabled) area->Drag(step);
}

void Up(const WindowEvent& event) {
    const std::size_t index = IndexOf(event.pointer);
    if (index == state.fingers.size()) return;
    // The last stretch counts too: it may still turn the touch into a drag.
    Move(event);
    // Copied and taken out before the calls below, so that handlers already find the finger gone.
    // Press(false) goes out even with touches off, or the area would stay pressed.
    const Hold hold = state.holds[index];
    state.fingers.erase(state.fingers.begin() + static_cast<std::ptrdiff_t>(index));
    state.holds.erase(state.holds.begin() + static_cast<std::ptrdiff_t>(index));
    state.position = event.position;
    // Each step may end the object.
    if (hold.area) hold.area->Press(false);
    if (hold.area && hold.isDragging) hold.area->EndDrag();
    const bool clicks = !hold.isDragging && state.isTouchEnabled && hold.area && hold.area->IsRunning();
    // An area that has come to lie on top since the press prevents the click, and doesn't get it
    // either.
    if (clicks && Input::TopAt(event.position) == hold.area.Get()) hold.area->Click();
}

void PressKey(const std::string& key) {
    const bool isBack = key == "AC Back" || key == "Escape";
    state.keys.push_back(isBack ? std::string(Input::backKey) : key);
}

void Receive(const WindowEvent& event) {
    using Kind = WindowEvent::Kind;
    switch (event.kind) {
        case Kind::PointerDown:
            return Down(event);
        case Kind::PointerMove:
            return Move(event);
        case Kind::PointerUp:
            return Up(event);
        case Kind::Wheel:
            state.wheel += event.position.y;
            return;
        case Kind::KeyDown:
            return PressKey(event.text);
        case Kind::TextTyped:
            state.typed += event.text;
            return;
        case Kind::Quit:
            state.isQuitWanted = true;
            return;
        case Kind::Pause:
            World::Tell(&Component::OnApplicationPause, true);
            Preferences::Save();  // a phone ends a game in the background without a word
            return;
        case Kind::Resume:
            Clock::LookUpTimeZone();
            return World::Tell(&Component::OnApplicationPause, false);
        case Kind::FocusGained:
            Clock::LookUpTimeZone();
            return World::Tell(&Component::OnApplicationFocus, true);
        case Kind::FocusLost:
            return World::Tell(&Component::OnApplicationFocus, false);
        case Kind::LowMemory:
            Texture::LetUnseenGo(1);
            return World::Tell(&Component::OnLowMemory);
    }
}

void ReceiveAll() {
    // By index and as a copy: a handler may call Reset(), which empties the vector under the loop.
    for (std::size_t i = 0; i < state.events.size(); ++i) Receive(WindowEvent(state.events[i]));
    state.events.clear();
}

bool Covers(const DrawList::Item& item, TouchArea& area, Vec2 position) {
    const Layer layer = DrawList::LayerOf(item);
    const Camera* camera = Camera::For(layer);
    // Pixels go back into the world through the camera of the item's layer, or through the main
    // view where the layer has none.
    const Vec2 world = (camera ? camera->ToScreen() : Camera::MainToScreen()).Inverse() * position;
    Rect clip;
    if (item.panel && item.panel->FindClip(clip) && !clip.Contains(world)) return false;
    const Affine& place = area.Host().WorldTransform();
    // A determinant of zero, as with a scale of 0, has no inverse, so such an area can't be
    // touched.
    const bool isFlat = place.a * place.d == place.b * place.c;
    return !isFlat && area.Feels(place.Inverse() * world);
}

}  // namespace

namespace Input {

std::span<const Finger> Fingers() { return state.fingers; }
bool IsHeld() { return !state.fingers.empty(); }
bool WasPressed() { return state.wasPressed; }
Vec2 Position() { return state.fingers.empty() ? state.position : state.fingers[0].position; }
float Wheel() { return state.wheel; }
bool WasKeyPressed(std::string_view key) { return std::ranges::find(state.keys, key) != state.keys.end(); }
std::string_view Typed() { return state.typed; }
void SetTouchEnabled(bool enabled) { state.isTouchEnabled = enabled; }
bool IsQuitWanted() { return state.isQuitWanted; }
void Post(WindowEvent event) { state.posted.push_back(std::move(event)); }
void Reset() { state = {}; }

TouchArea* TopAt(Vec2 position) {
    const std::vector<DrawList::Item>& items = DrawList::Items();
    // Later items lie above earlier ones, so the first hit from the end wins.
    for (auto item = items.rbegin(); item != items.rend(); ++item) {
        if (!item->takesTouches || (item->panel && !item->panel->IsTouchableThroughout())) continue;
        // The cast isn't checked: `takesTouches` may be set only on items whose drawable is a
        // TouchArea.
        auto& area = static_cast<TouchArea&>(*item->drawable);
        if (!area.Host().IsDestroyed() && Covers(*item, area, position)) return &area;
    }
    return nullptr;
}

void Step() {
    state.keys.clear();
    state.typed.clear();
    state.wheel = 0;
    state.wasPressed = false;
    for (Finger& finger : state.fingers) finger.moved = {};
    // ReceiveAll() has left `events` empty, so `posted` is empty after this. Posted events are
    // handled before the window's.
    std::swap(state.events, state.posted);
    Window::PollEvents([](const WindowEvent& event) {
        state.events.push_back(event);
        if (event.kind == WindowEvent::Kind::Pause) ReceiveAll();  // before the game sleeps: it may never wake up
    });
    ReceiveAll();
}

}  // namespace Input
