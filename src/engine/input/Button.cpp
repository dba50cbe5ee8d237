#include "engine/input/Button.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/object/Guarded.h"
#include "engine/time/Clock.h"

void Button::Press(bool down) {
    isDown = down && isInteractable;
    if (isDown) SetSquash(depthOfPress / 2);  // answers in the same frame
    TouchArea::Press(down);
}

void Button::Click() {
    if (!isInteractable) return;
    const Handle<Button> self = this;
    TouchArea::Click();
    if (self && !onClick.empty()) CallHandler();
    if (!self || !clicked) return;
    const std::function<void()> call = clicked;  // it may replace itself
    Guarded(*this, "clicked", call);
}

// The button's own object has heard "OnClick" already.
void Button::CallHandler() {
    const Argument message{.text = argument, .number = 0, .object = argumentObject};
    Object* object = target ? target.Get() : onClick == "OnClick" ? Host().Parent() : &Host();
    while (object && !object->Send(onClick, message)) object = target ? nullptr : object->Parent();
    if (!object) Log::Warning("\"", Host().Path(), "\": nothing has the handler \"", onClick, "\"");
}

// A spring that is stiff while held and swings once when let go. It runs on while the game is paused.
void Button::OnUpdate() {
    const float aim = isDown ? depthOfPress : 0;
    if (squash == aim && speed == 0) return;
    constexpr float stiffness = 900;
    constexpr float damping = 26;
    constexpr float step = 1.0f / 240;
    float next = squash;
    for (float left = std::min(Clock::UnscaledDelta(), 0.1f); left > 0; left -= step) {
        speed += ((aim - next) * stiffness - speed * damping) * std::min(step, left);
        next += speed * std::min(step, left);
    }
    if (std::abs(next - aim) < 0.0005f && std::abs(speed) < 0.01f) {
        next = aim;
        speed = 0;
    }
    SetSquash(next);
}

void Button::OnDisable() {
    isDown = false;
    speed = 0;
    SetSquash(0);
}

// Others may animate the scale at the same time: what they have set is the size to come back to.
void Button::SetSquash(float newSquash) {
    if (newSquash == squash) return;
    if (Host().Scale() != squashedScale) scaleAtRest = Host().Scale();
    squash = newSquash;
    squashedScale = scaleAtRest * (1 - squash);
    Host().SetScale(squashedScale);
}

void Button::Describe(Class<Button>& c) {
    c.Include<TouchArea>();
    c.Field("onClick", &Button::onClick);
    c.Field("argument", &Button::argument);
    c.Field("target", &Button::target);
    c.Field("argumentObject", &Button::argumentObject);
    c.Field("interactable", &Button::isInteractable);
    c.Field("press", &Button::depthOfPress);
}

REGISTER(Button);
