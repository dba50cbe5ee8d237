/*
 * Moves and scales the map under fingers, wheel and code. A map point p appears in the frame at
 * pan + p * zoom, and all moves work on these two values. Each frame OnUpdate lets either Pinch or
 * Glide change them and then calls Apply, which places the world and reports a change between near
 * and far. A passage through the clouds is laid on top in Apply and leaves pan and zoom as they
 * are.
 */
#include "map/PinchPan.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/draw/Camera.h"
#include "engine/draw/UiFrame.h"
#include "engine/input/Input.h"
#include "engine/time/Clock.h"
#include "map/MapLayout.h"

REGISTER(PinchPan);

void PinchPan::Describe(Class<PinchPan>& c) {
    c.Field("world", &PinchPan::world);
    c.Field("absMinScaleFor4IsTo3", &PinchPan::absMinScaleFor4IsTo3);
    c.Field("absMinScaleFor16IsTo9", &PinchPan::absMinScaleFor16IsTo9);
    c.Field("absMaxScale", &PinchPan::absMaxScale);
    c.Field("footer", &PinchPan::footer);
}

Vec2 PinchPan::FrameSize() const { return Host().Get<UiFrame>()->Size(); }
Vec2 PinchPan::ToFrame(Vec2 pixel) const { return Host().ToLocal(Camera::MainToScreen().Inverse() * pixel); }

// Nothing of the map while the menu's camera looks at another screen.
Rect PinchPan::Seen() const {
    const Vec2 half = FrameSize() * 0.5f;
    const Camera* camera = Camera::For("GUI_World");
    const Vec2 middle = (camera ? Host().ToLocal(camera->Host().WorldPosition()) : Vec2{}) - pan;
    // Undoes pan and zoom to get map coordinates. With half a width of 400, the camera in the
    // middle, pan 100 and zoom 2, x runs from -250 to 150.
    return {(middle - half) / zoom, (middle + half) / zoom};
}

float PinchPan::HeldZoom(float wanted) const {
    const Vec2 frame = FrameSize();
    // 0 for a 4:3 frame and 1 for 16:9, held at both ends; 3:2 gives 0.375, so the smallest zoom
    // lies three eighths of the way between the two limits.
    const float tall = std::clamp((frame.y / frame.x - 4.0f / 3) / (16.0f / 9 - 4.0f / 3), 0.0f, 1.0f);
    return std::clamp(wanted, Lerp(absMinScaleFor4IsTo3, absMinScaleFor16IsTo9, tall), absMaxScale);
}

// Across, a map narrower than the screen stays in its middle.
Vec2 PinchPan::Held(Vec2 wanted) const {
    const Vec2 half = FrameSize() * 0.5f;
    const float aside = std::max(0.0f, MapLayout::MAP_WIDTH * 0.5f * zoom - half.x);
    const float highest = footer - half.y;
    // A map too short to fill the frame would put the lower bound above the upper one, which clamp
    // does not allow. Half a height of 600 and a footer of 100 give highest -500; a map 900 tall
    // would give -300 and is held at -500.
    const float lowest = std::min(highest, half.y - height * zoom);
    return {std::clamp(wanted.x, -aside, aside), std::clamp(wanted.y, lowest, highest)};
}

void PinchPan::Apply() {
    if (world) {
        // The shift makes up for the smaller scale, so the passed place stays where it is on
        // screen while the rest shrinks or grows around it; rise is added on top.
        world->SetPosition(pan + passedPlace * (zoom * (1 - passage.nearness)) + Vec2{0, passage.rise});
        world->SetScale(zoom * passage.nearness);
    }
    if (wasZoomedOut == IsZoomedOut()) return;
    // Stored before posting, so a listener that leads back here does not post the same change
    // again.
    wasZoomedOut = IsZoomedOut();
    NotificationCenter::Post(wasZoomedOut ? NotificationType::MapZoomedOut : NotificationType::MapZoomedIn);
}

// ---- moves by code

void PinchPan::MoveInstantly(float scale, Vec2 place) {
    // The zoom comes first, since Held takes its bounds from it.
    zoom = HeldZoom(scale);
    pan = Held(place * -zoom);
    speed = {};
    Apply();
}

void PinchPan::ZoomToPoint(float scale, Vec2 place, float seconds, Ease ease) {
    if (IsHeld()) return;
    if (flight) MyTween::StopAnimation(*this, flight);
    // The map point now in the middle of the frame, the reverse of what MoveInstantly does with a
    // place.
    const Vec2 startPlace = pan / -zoom;
    const float startZoom = zoom;
    const auto step = [=, this](float share) {
        if (!IsHeld()) MoveInstantly(Lerp(startZoom, scale, share), Lerp(startPlace, place, share));
    };
    flight = MyTween::ValueTo(*this, 0, 1, seconds, step, {.ease = ease, .OnComplete = [this] { flight = 0; }});
}

void PinchPan::Pass(MapPassage from, MapPassage to, Vec2 around, float seconds, Ease ease) {
    passedPlace = around;
    const auto step = [=, this](float share) {
        passage = {Lerp(from.nearness, to.nearness, share), Lerp(from.rise, to.rise, share)};
        Apply();
    };
    MyTween::ValueTo(*this, 0, 1, seconds, step, {.ease = ease});
}

// ---- fingers

void PinchPan::OnPress(bool isDown) {
    // OnUpdate may already have set the count to 0, so a late release must not take it below.
    fingers = std::max(0, fingers + (isDown ? 1 : -1));
    if (!isDown) return;
    speed = dragged = {};
    if (flight) MyTween::StopAnimation(*this, std::exchange(flight, 0));
}

// The map follows the finger exactly; beyond its ends it resists more and more.
void PinchPan::OnDrag(Vec2 pixels) {
    if (fingers > 1) return;
    constexpr float resistance = 160;
    // The difference of two converted points keeps the scale and drops the frame's offset.
    const Vec2 step = ToFrame(pixels) - ToFrame({});
    const Vec2 beyond = pan + step - Held(pan + step);
    // At 160 units beyond the end the map follows at half the step, at 480 at a quarter.
    pan += {step.x / (1 + std::abs(beyond.x) / resistance), step.y / (1 + std::abs(beyond.y) / resistance)};
    dragged += step;
}

void PinchPan::ZoomAround(Vec2 framePoint, float newZoom) {
    const float held = HeldZoom(newZoom);
    // Keeps the map point under framePoint in place: point 300, pan 100 and a zoom from 1 to 2
    // give pan -100, and map point 200 stays at 300.
    pan = framePoint + (pan - framePoint) * (held / zoom);
    zoom = held;
}

void PinchPan::Pinch() {
    const auto touches = Input::Fingers();
    const Vec2 first = ToFrame(touches[0].position);
    const Vec2 second = ToFrame(touches[1].position);
    const Vec2 middle = (first + second) * 0.5f;
    const float distance = (first - second).Length();
    // Fingers that lie on one another tell nothing.
    if (distance < 1) return;
    // The first frame of a pinch has nothing to compare with and just records where the fingers
    // are.
    if (pinchDistance > 0) {
        pan += middle - pinchMiddle;
        ZoomAround(middle, zoom * distance / pinchDistance);
    }
    pinchMiddle = middle;
    pinchDistance = distance;
    speed = dragged = {};
}

void PinchPan::Glide(float seconds) {
    if (IsHeld()) {
        // Averages the old speed with this frame's, so a finger that rests before lifting brings
        // the map nearly to a stop: 800, 400, 200.
        speed = (speed + dragged / std::max(seconds, 0.001f)) * 0.5f;
        dragged = {};
        return;
    }
    const Vec2 held = Held(pan);
    if (speed == Vec2{} && held == pan) return;
    // Inside the bounds about 7% of the speed is left after a second; beyond them it dies far
    // sooner.
    speed = speed * std::exp((held == pan ? -2.6f : -18.0f) * seconds);
    if (speed.Length() < 4) speed = {};
    const Vec2 next = pan + speed * seconds;
    // The exponent makes the pull back independent of the frame rate: about 70% of the way in a
    // tenth of a second.
    pan = Lerp(next, Held(next), 1 - std::exp(-12 * seconds));
    // The pull alone would just come closer and closer; the last bit is jumped so that the early
    // return above can take effect.
    if (speed == Vec2{} && (pan - Held(pan)).Length() < 0.2f) pan = Held(pan);
}

void PinchPan::OnUpdate() {
    // Catches a release that never arrived, which would otherwise hold the map still.
    if (!Input::IsHeld()) fingers = 0;
    if (fingers > 1 && Input::Fingers().size() > 1) {
        Pinch();
    } else {
        // The next pinch must start afresh and not from the distance of the last one.
        pinchDistance = 0;
        Glide(Clock::UnscaledDelta());
    }
    if (const float turns = Input::Wheel(); turns != 0) {
        const TouchArea* below = Input::TopAt(Input::Position());
        // The wheel counts when the topmost area under the pointer belongs to this map, not to a
        // window above it.
        if (below && below->Host().IsWithin(Host())) {
            ZoomAround(ToFrame(Input::Position()), zoom * std::pow(1.12f, turns));
        }
    }
    Apply();
}
