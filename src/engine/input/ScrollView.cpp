/*
 * Moves `content` by an offset that belongs between zero and `reach`. A drag shifts it at once and
 * is summed in `dragged`. OnUpdate() makes a speed of that sum while the finger is down; after the
 * release it lets the speed fade and draws the content back from beyond an end.
 */
#include "engine/input/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Camera.h"
#include "engine/time/Clock.h"

namespace {

bool IsLongerAcross(Vec2 way) { return std::abs(way.x) > std::abs(way.y); }

}  // namespace

void ScrollView::OnCreate() {
    if (content) start = content->Position();
}

Vec2 ScrollView::Held(Vec2 wanted) const {
    return {std::clamp(wanted.x, std::min(0.0f, reach.x), std::max(0.0f, reach.x)),
            std::clamp(wanted.y, std::min(0.0f, reach.y), std::max(0.0f, reach.y))};
}

void ScrollView::Move(Vec2 newOffset) {
    offset = newOffset;
    if (content) content->SetPosition(start + offset);
}

float ScrollView::Progress() const {
    const bool isAcross = IsLongerAcross(reach);
    const float way = isAcross ? reach.x : reach.y;
    return way == 0 ? 0 : (isAcross ? offset.x : offset.y) / way;
}

void ScrollView::SetProgress(float share) {
    speed = {};
    Move(reach * share);
}

void ScrollView::OnPress(bool isDown) {
    isHeld = isDown;
    if (isDown) speed = {};
}

void ScrollView::OnDrag(Vec2 pixels) {
    const Affine& place = Host().WorldTransform();
    // Screen pixels to one unit: an object scale of 0.5 under a camera scale of 3 gives 1.5, so 30
    // pixels move 20 units.
    const float unit = std::hypot(place.a, place.b) * std::hypot(Camera::MainToScreen().a, Camera::MainToScreen().b);
    Vec2 step = pixels / std::max(unit, 0.001f);
    if (reach.x == 0) step.x = 0;
    if (reach.y == 0) step.y = 0;
    // Beyond the ends it follows half as far.
    const bool isBeyond = Held(offset + step) != offset + step;
    Move(offset + (isBeyond ? step * 0.5f : step));
    dragged += step;
}

void ScrollView::OnUpdate() {
    const float seconds = Clock::UnscaledDelta();
    if (isHeld) {
        // Half old, half new: 10 units in 0.02 seconds are 500 a second and give 250 from rest. A
        // finger that stops halves the speed each frame, so a late release throws little.
        speed = (speed + dragged / std::max(seconds, 0.001f)) * 0.5f;
        dragged = {};
        return;
    }
    const Vec2 held = Held(offset);
    if (speed == Vec2{} && held == offset) return;
    speed = speed * std::exp((held == offset ? -3.0f : -20.0f) * seconds);
    if (speed.Length() < 1) speed = {};
    const Vec2 next = offset + speed * seconds;
    // Closes about 18% of the gap in a sixtieth of a second; within the reach there is no gap and
    // nothing is pulled.
    const Vec2 back = Lerp(next, Held(next), 1 - std::exp(-12 * seconds));
    // The pull alone would only come ever closer; this lands exactly on the end, so that the early
    // return applies from then on.
    Move((back - held).Length() < 0.1f && speed == Vec2{} ? held : back);
}

void ScrollView::Describe(Class<ScrollView>& c) {
    c.Field("content", &ScrollView::content);
    c.Field("reach", &ScrollView::reach);
}

REGISTER(ScrollView);
