/*
 * Enabling and orientation changes set a countdown, and OnLateUpdate calls Fit in each frame until
 * it runs out; after that the placement stands. Fit takes the margins of the current orientation,
 * lets BoxOf turn them into a pixel box, maps that into the world and compares it with the
 * content's unscaled size. The result is written to the object's scale and world position.
 */
#include "ui/layout/FitToMargins.h"

#include <algorithm>

#include "core/App.h"
#include "core/messages/NotificationCenter.h"
#include "core/utils/DeviceOrientationChecker.h"
#include "engine/draw/Bounds.h"
#include "engine/draw/Camera.h"
#include "engine/platform/Window.h"

static const Registered<FitToMargins> registered("FitToMargins");

void FitToMargins::Describe(Class<FitToMargins>& c) {
    c.Field("anchorPortrait", &FitToMargins::anchorPortrait);
    c.Field("anchorLandscape", &FitToMargins::anchorLandscape);
    c.Field("contentTransform", &FitToMargins::contentTransform);
    c.Field("portraitMargins", &FitToMargins::portraitMargins);
    c.Field("landscapeMargins", &FitToMargins::landscapeMargins);
}

namespace {

// Portrait screens are measured by height and landscape ones by width: 2048 pixels high in
// portrait, or 1536 wide in landscape, both give 2.
float PixelsPerReferenceUnit() {
    return DeviceOrientationChecker::IsPortrait ? Window::Size().y / 1024 : Window::Size().x / 768;
}

// The side of a bounding widget that looks inward, in reference units from the lower left corner.
float EdgeOf(const Handle<Object>& widget, Vec2 Rect::*corner, float Vec2::*axis, float screenEdge) {
    Rect area;
    // A bounding widget that is unset or has no bounds falls back to the edge of the screen.
    if (!widget || !FindWorldBounds(*widget, area)) return screenEdge;
    return MapBounds(Camera::MainToScreen(), area).*corner.*axis / PixelsPerReferenceUnit();
}

// The box that the margins leave, in pixels.
Rect BoxOf(const Margins& margins) {
    const float factor = PixelsPerReferenceUnit();
    const Vec2 screen = Window::Size() / factor;
    const float left = EdgeOf(margins.edges.left, &Rect::max, &Vec2::x, 0);
    const float right = EdgeOf(margins.edges.right, &Rect::min, &Vec2::x, screen.x);
    const float bottom = EdgeOf(margins.edges.bottom, &Rect::max, &Vec2::y, 0);
    const float top = EdgeOf(margins.edges.top, &Rect::min, &Vec2::y, screen.y);

    // The lower end of one axis. From 0 to 768 with a value of 100, an edge margin gives 100 and a
    // centre margin 384 - 100 = 284; a centre margin larger than half the span stops at `from`.
    const auto low = [](MarginValue margin, float from, float to) {
        return from + (margin.isFromCenter ? std::max(0.0f, (to - from) / 2 - margin.value) : margin.value);
    };
    // The upper end: the same numbers give 668 from the edge and 484 from the centre, where `to`
    // is the limit.
    const auto high = [](MarginValue margin, float from, float to) {
        return margin.isFromCenter ? std::min(to, (to - from) / 2 + margin.value) : to - margin.value;
    };
    return {Vec2{low(margins.left, left, right), low(margins.bottom, bottom, top)} * factor,
            Vec2{high(margins.right, left, right), high(margins.top, bottom, top)} * factor};
}

// Towards the side that the name says.
Vec2 DirectionOf(AnchorSide side) {
    using enum AnchorSide;
    // Only the horizontal part of the name counts; Top, Bottom and Center all give zero.
    const bool isLeft = side == BottomLeft || side == Left || side == TopLeft;
    const bool isRight = side == BottomRight || side == Right || side == TopRight;
    return {isLeft ? -1.0f : isRight ? 1.0f : 0.0f, 0};
}

}  // namespace

void FitToMargins::OnEnable() {
    NotificationCenter::AddListener({this, &FitToMargins::OnOrientationChanged}, NotificationType::OrientationChanged);
    _calculateFramesLeft = CALCULATION_FRAMES;
}

void FitToMargins::OnDisable() {
    // Orientation changes go unheard while disabled, which is made good by OnEnable setting the
    // countdown again.
    if (!App::isQuitting) NotificationCenter::RemoveReceiver(this);
}

void FitToMargins::OnLateUpdate() {
    if (_calculateFramesLeft == 0) return;
    --_calculateFramesLeft;
    Fit();
}

// Measures at scale 1 and then puts the old scale back. Fit runs several times, and measuring
// content that is already shrunk would make it seem to fit and grow back on the next run. Content
// without bounds counts as zero, which asks for no shrinking.
Vec2 FitToMargins::HalfSizeOfContent() const {
    const Vec2 scale = Host().Scale();
    Host().SetScale(1);
    Rect area;
    const bool isFound = FindWorldBounds(contentTransform ? *contentTransform : Host(), area);
    Host().SetScale(scale);
    return isFound ? area.Size() / 2 : Vec2{};
}

void FitToMargins::Fit() {
    const bool isPortrait = DeviceOrientationChecker::IsPortrait;
    const Rect pixels = BoxOf(isPortrait ? portraitMargins : landscapeMargins);
    const Rect box = MapBounds(Camera::MainToScreen().Inverse(), pixels);
    const Vec2 half = box.Size() / 2;
    const Vec2 content = HalfSizeOfContent();

    // Content may stand out a little above and below, the more the wider the screen is.
    const float aspect = Window::Size().x / Window::Size().y;
    // For half heights of 300 and 400 the ratio is 0.75; a screen of aspect 0.6 adds 0.1 and gives
    // 0.85.
    const float vertical = half.y < content.y ? half.y / content.y + (aspect - 0.5f) : 1;
    const float horizontal = half.x < content.x ? half.x / content.x : 1;
    // `horizontal` is at most 1, so content is never enlarged, even where the allowance lifts
    // `vertical` above 1.
    const float scale = std::min(vertical, horizontal);
    Host().SetScale(scale);

    // The offset is the room left beside the scaled content. With half widths of 300 and 200 at
    // scale 1, Left moves the centre by -100, so the content's left edge meets the box's.
    const Vec2 direction = DirectionOf(isPortrait ? anchorPortrait : anchorLandscape);
    // The middle of the screen's height holds for all: vertical margins only limit the scale.
    Host().SetWorldPosition({box.Center().x + direction.x * (half.x - content.x * scale), 0});
}
