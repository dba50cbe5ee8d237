/*
 * Registers a monitor that posts ScreenSizeChanged once at its start, and again in an update that
 * finds the window's size changed.
 */
#include "ui/layout/ScreenShape.h"

#include <algorithm>
#include <cmath>

#include "core/App.h"
#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "core/utils/DeviceOrientationChecker.h"
#include "engine/draw/Bounds.h"
#include "engine/draw/UiFrame.h"
#include "engine/platform/Window.h"

namespace {

const Registered<ScreenSizeMonitor> screenSizeMonitor("ScreenSizeMonitor");

constexpr float tablet = 0.75f;
constexpr float phone = 0.5625f;
constexpr float frameHeight = 1024;

float Aspect(Vec2 screen) { return screen.x / screen.y; }

}  // namespace

void ScreenSizeMonitor::OnStart() { Record(); }

void ScreenSizeMonitor::OnUpdate() {
    if (Window::Size() != lastSize) Record();
}

void ScreenSizeMonitor::Record() {
    // Must be kept up to date, or the comparison in OnUpdate would differ in each frame and post
    // the message again and again.
    lastSize = Window::Size();
    NotificationCenter::Post(NotificationType::ScreenSizeChanged);
}
