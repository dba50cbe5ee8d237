/*
 * Follows taps through the corners in order and puts the device's id on the clipboard after the
 * fourth. OnUpdate turns a press into a corner, CheckPatternInput advances curCorner, and Leave()
 * removes the component when its time is up.
 */
#include "publisher_sdk/device/QVCopyQvdid.h"

#include <cmath>

#include "engine/input/Input.h"
#include "engine/platform/Clipboard.h"
#include "engine/platform/Window.h"
#include "publisher_sdk/device/QVDeviceInfo.h"

namespace Quorvane {

using Corners = QVCopyQvdid::Corners;

void QVCopyQvdid::OnStart() { Start(Leave()); }

Routine QVCopyQvdid::Leave() {
    co_await Seconds(destroyTime);
    Remove();
}

void QVCopyQvdid::OnUpdate() {
    if (Input::WasPressed()) CheckPatternInput(CheckInputPosition(Input::Position()));
}

Corners QVCopyQvdid::CheckInputPosition(Vec2 position) {
    const Vec2 size = Window::Size();
    // The origin is at the lower left, so the upper corners have y = size.y. In a window of 1080 ×
    // 1920 a tap at (200, 1800) is about 233 pixels from the upper left and counts as that corner.
    const std::pair<Corners, Vec2> corners[] = {{Corners::TopLeft, {0, size.y}},
                                                {Corners::TopRight, size},
                                                {Corners::BottomRight, {size.x, 0}},
                                                {Corners::BottomLeft, {0, 0}}};
    for (const auto& [corner, place] : corners) {
        if (std::hypot(position.x - place.x, position.y - place.y) < minDistance) return corner;
    }
    return Corners::None;
}

void QVCopyQvdid::CheckPatternInput(Corners corner) {
    constexpr Corners clockwise[] = {Corners::TopLeft, Corners::TopRight, Corners::BottomRight, Corners::BottomLeft};
    // A tap away from the corners leaves the progress as it is; only a wrong corner resets it.
    if (corner == Corners::None) return;
    if (corner != clockwise[curCorner]) {
        curCorner = 0;
    } else if (++curCorner == std::size(clockwise)) {
        Clipboard::SetText(QVDeviceInfo::Qvdid());
        Remove();
    }
}

}  // namespace Quorvane
