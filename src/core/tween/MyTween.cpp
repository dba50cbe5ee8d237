/*
 * Moves, scales, turns or counts something over time, as a routine on the component that asks for
 * it. The public functions build a motion, which knows how to read its start and set a fraction of
 * the way, and Start runs it in Play under a new id. Play waits for the delay, then takes a step
 * each frame from playhead and curve. StopAnimation only leaves a request in a list shared by all
 * tweens; the running tween with that id takes it after its next frame.
 */
#include "core/tween/MyTween.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "core/tween/TweenPlayhead.h"
#include "engine/object/Object.h"
#include "engine/time/Clock.h"

namespace {

// Raised before use, so the first id is 1, and 0 is left for ValueTo to say that nothing was
// started.
int lastAnimationId = 0;

struct StopRequest {
    int id;
    long long frame;
};
std::vector<StopRequest> stopRequests;

// A request that no tween has taken by the next frame is void.
void DropOldRequests() {
    // A request of frame 10 still holds in frame 11 and goes in frame 12. Tweens ask once a frame,
    // so each has its turn whether it runs before or after the request.
    std::erase_if(stopRequests, [](const StopRequest& request) { return request.frame + 1 < Clock::Frame(); });
}

bool ShouldStop(int id) {
    if (stopRequests.empty()) return false;
    DropOldRequests();
    // Taking a request removes it, along with repeated ones for the same id.
    return std::erase_if(stopRequests, [id](const StopRequest& request) { return request.id == id; }) > 0;
}

class StepClock {
  public:
    // Play creates the clock after the delay, so the waiting isn't counted as part of the motion.
    explicit StepClock(bool realTime) : useRealTime(realTime), lastRealTime(Clock::RealNow()) {}

    float Delta() {
        if (!useRealTime) return Clock::Delta();
        const double now = Clock::RealNow();
        return static_cast<float>(now - std::exchange(lastRealTime, now));
    }

  private:
    bool useRealTime;
    double lastRealTime;
};

// Sets the last value where a routine ends before its time, and its component lives on.
template <class Motion>
struct Arrival {
    // A handle, because the motion refers to the component's object and must not touch it once the
    // component is gone.
    Handle<Component> owner;
    // The motion in Play's own frame, which is destroyed only after this.
    Motion& motion;
    bool isDue;

    ~Arrival() {
        if (!isDue || !owner) return;
        // The routine may have ended during the delay, before the start was read. Where it had
        // been read, reading it again does no harm: at 1 the result is the end either way.
        motion.Begin();
        motion.Set(1);
    }
};

// A motion takes its start value when the delay is over and sets the value for each fraction of the way.
template <class Motion>
Routine Play(Component& mb, int id, Motion motion, float time, ValueOptions options) {
    // Stands before the first wait, so that a routine ended during its delay arrives as well.
    Arrival<Motion> arrival{mb, motion, options.alwaysArrives};
    if (options.delay > 0 && options.useRealTime) co_await RealSeconds(options.delay);
    if (options.delay > 0 && !options.useRealTime) co_await Seconds(options.delay);

    motion.Begin();
    const EasingFunction curve = GetEasingFunction(options.ease);
    TweenPlayhead playhead(time, options.loop, options.numOfLoops);
    StepClock clock(options.useRealTime);
    while (playhead.IsPlaying()) {
        // The first value is set before any waiting. After the last one a frame still passes, so
        // OnComplete comes a frame later, and a stop in between prevents it.
        motion.Set(curve(playhead.Advance(clock.Delta())));
        co_await NextFrame();
        if (!ShouldStop(id)) continue;
        // A stopped tween stays where it is: it neither jumps to its end nor calls OnComplete.
        arrival.isDue = false;
        co_return;
    }
    // Cleared before the callback, or the destructor would set the end value over whatever
    // OnComplete has just started or set.
    arrival.isDue = false;
    if (options.OnComplete) options.OnComplete();
}

template <class Motion>
int Start(Component& mb, Motion motion, float time, ValueOptions options) {
    const int id = ++lastAnimationId;
    mb.Start(Play(mb, id, std::move(motion), time, std::move(options)));
    return id;
}

template <class Motion>
int Start(Component& mb, Motion motion, float time, TweenOptions& options) {
    // Empties the caller's OnComplete. The coordinate system isn't handed on, as the motion
    // already carries it.
    return Start(mb, std::move(motion), time,
                 ValueOptions{options.delay, options.ease, std::move(options.OnComplete), options.loop,
                              options.numOfLoops, options.useRealTime, options.alwaysArrives});
}

struct Position {
    Object& object;
    CoordinateSystem system;

    Vec2 Get() const { return system == CoordinateSystem::Global ? object.WorldPosition() : object.Position(); }
    void Set(Vec2 value) const {
        system == CoordinateSystem::Global ? object.SetWorldPosition(value) : object.SetPosition(value);
    }
};

struct Scale {
    Object& object;

    Vec2 Get() const { return object.Scale(); }
    void Set(Vec2 value) const { object.SetScale(value); }
};

template <class Property>
struct VectorMotion {
    Property property;
    Vec2 end;
    Vec2 start = {};

    void Begin() { start = property.Get(); }
    // Not clamped, so curves that overshoot do so here: from 0 to 100, a way of 1.1 gives 110.
    void Set(float way) const { property.Set(start + (end - start) * way); }
};

// Leaves the other axis to whoever else moves it.
template <class Property>
struct AxisMotion {
    Property property;
    float Vec2::*axis;
    float end;
    float start = 0;

    void Begin() { start = property.Get().*axis; }
    void Set(float way) const {
        // Read afresh at each step, so that one tween for x and one for y can run on the same
        // object.
        Vec2 value = property.Get();
        value.*axis = start + (end - start) * way;
        property.Set(value);
    }
};

struct RotationMotion {
    Object& object;
    CoordinateSystem system;
    float end;
    float start = 0;
    float turn = 0;

    void Begin() {
        start = system == CoordinateSystem::Global ? object.WorldRotation() : object.Rotation();
        // The shorter way round: from 350 to 10 it is 20 degrees and not -340.
        turn = std::remainder(end - start, 360.0f);
    }
    void Set(float way) const {
        // Unlike the other motions, a rotation never goes past either end, whatever the curve.
        const float degrees = start + turn * std::clamp(way, 0.0f, 1.0f);
        const bool isGlobal = system == CoordinateSystem::Global && object.Parent();
        // The parent's rotation is taken off at each step, so the angle in the world comes out
        // right even while the parent turns.
        object.SetRotation(isGlobal ? degrees - object.Parent()->WorldRotation() : degrees);
    }
};

struct ValueMotion {
    std::function<void(float)> OnUpdate;
    float from;
    float to;

    // Nothing to read, as the start is given.
    void Begin() const {}
    void Set(float way) const { OnUpdate(from + (to - from) * way); }
};

}  // namespace

int MyTween::MoveTo(Component& mb, Vec2 pos, float time, TweenOptions options) {
    return Start(mb, VectorMotion<Position>{Position{mb.Host(), options.coordinateSystem}, pos}, time, options);
}

int MyTween::MoveFrom(Component& mb, Vec2 moveFrom, float time, TweenOptions options) {
    const Position position{mb.Host(), options.coordinateSystem};
    // Read before the object is put elsewhere, since this is where the tween ends. The jump to
    // `moveFrom` happens at once, even with a delay, and Begin later finds the object there.
    const Vec2 home = position.Get();
    position.Set(moveFrom);
    return MoveTo(mb, home, time, std::move(options));
}

int MyTween::MoveBy(Component& mb, Vec2 offset, float time, TweenOptions options) {
    // The end is fixed now and not after the delay: at x 100 an offset of 50 leads to 150, even if
    // something moves the object meanwhile.
    const Vec2 end = Position{mb.Host(), options.coordinateSystem}.Get() + offset;
    return MoveTo(mb, end, time, std::move(options));
}

int MyTween::MoveXTo(Component& mb, float x, float time, TweenOptions options) {
    return Start(mb, AxisMotion<Position>{Position{mb.Host(), options.coordinateSystem}, &Vec2::x, x}, time, options);
}

int MyTween::MoveYTo(Component& mb, float y, float time, TweenOptions options) {
    return Start(mb, AxisMotion<Position>{Position{mb.Host(), options.coordinateSystem}, &Vec2::y, y}, time, options);
}

int MyTween::ScaleTo(Component& mb, Vec2 scale, float time, TweenOptions options) {
    return Start(mb, VectorMotion<Scale>{Scale{mb.Host()}, scale}, time, options);
}

int MyTween::ScaleFrom(Component& mb, Vec2 scaleFrom, float time, TweenOptions options) {
    const Vec2 home = mb.Host().Scale();
    mb.Host().SetScale(scaleFrom);
    return ScaleTo(mb, home, time, std::move(options));
}

int MyTween::ScaleXTo(Component& mb, float x, float time, TweenOptions options) {
    return Start(mb, AxisMotion<Scale>{Scale{mb.Host()}, &Vec2::x, x}, time, options);
}

int MyTween::RotateTo(Component& mb, float degrees, float time, TweenOptions options) {
    return Start(mb, RotationMotion{mb.Host(), options.coordinateSystem, degrees}, time, options);
}

int MyTween::ValueTo(Component& mb, float from, float to, float time, std::function<void(float)> OnUpdate,
                     ValueOptions options) {
    // Without a distance OnComplete is called before this returns, with no regard to delay or
    // time, and OnUpdate not at all.
    if (from == to) {
        if (options.OnComplete) options.OnComplete();
        return 0;
    }
    return Start(mb, ValueMotion{std::move(OnUpdate), from, to}, time, std::move(options));
}

void MyTween::StopAnimation(Component& mb, int animationId) {
    // For an inactive host no request is left.
    if (!mb.Host().IsActive()) return;
    // Only running tweens clear the list otherwise, so requests for finished ones would pile up. A
    // tween that is still in its delay doesn't look for requests.
    DropOldRequests();
    stopRequests.push_back({animationId, Clock::Frame()});
}
