// Moves, scales and turns objects, and drives numbers, along an easing curve.
//
//     MyTween::ScaleTo(*this, {1, 1}, 0.3f, {.ease = Ease::easeOutBack, .OnComplete = [this] { Shine(); }});
//
// A tween belongs to the component that starts it and animates that component's object. It ends with the
// component, or when its object becomes inactive; then OnComplete is not called, and the value stays unless the
// tween always arrives. The first value is set inside the call; OnComplete runs one frame after the last.
#pragma once

#include <functional>
#include <limits>

#include "core/tween/Easing.h"
#include "engine/base/Geometry.h"

class Component;

enum class Loop : unsigned char { none, loop, pingPong };
enum class CoordinateSystem : unsigned char { Local, Global };

struct TweenOptions {
    float delay = 0;
    Ease ease = Ease::easeOutCubic;
    std::function<void()> OnComplete = {};
    Loop loop = Loop::none;
    int numOfLoops = std::numeric_limits<int>::max();              // passes, or swings forth and back
    bool useRealTime = false;                                      // goes on while the game is paused
    CoordinateSystem coordinateSystem = CoordinateSystem::Global;  // of positions and angles
    bool alwaysArrives = false;                                    // also where its screen is covered on the way
};

// Numbers move evenly, and pingPong swings without end, unless told otherwise.
struct ValueOptions {
    float delay = 0;
    Ease ease = Ease::linear;
    std::function<void()> OnComplete = {};
    Loop loop = Loop::none;
    int numOfLoops = 0;
    bool useRealTime = false;
    bool alwaysArrives = false;
};

// Each call returns the tween's id, which StopAnimation takes.
namespace MyTween {

int MoveTo(Component& mb, Vec2 pos, float time, TweenOptions options = {});
int MoveFrom(Component& mb, Vec2 moveFrom, float time, TweenOptions options = {});
int MoveBy(Component& mb, Vec2 offset, float time, TweenOptions options = {});
int MoveXTo(Component& mb, float x, float time, TweenOptions options = {});
int MoveYTo(Component& mb, float y, float time, TweenOptions options = {});
int ScaleTo(Component& mb, Vec2 scale, float time, TweenOptions options = {});
int ScaleFrom(Component& mb, Vec2 scaleFrom, float time, TweenOptions options = {});
int ScaleXTo(Component& mb, float x, float time, TweenOptions options = {});
// The short way round, and never past the end.
int RotateTo(Component& mb, float degrees, float time, TweenOptions options = {});
// Where from equals to, completes at once and returns 0.
int ValueTo(Component& mb, float from, float to, float time, std::function<void(float)> OnUpdate,
            ValueOptions options = {});

// Takes effect at the tween's next step: the value stays, OnComplete is not called. Without effect while the
// tween waits for its delay.
void StopAnimation(Component& mb, int animationId);

}  // namespace MyTween
