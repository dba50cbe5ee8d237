/*
 * Compares the window's size with the remembered one in each update and posts ScreenSizeChanged on
 * a difference, and once at the start.
 */
#include "ui/layout/ScreenSizeMonitor.h"

#include "core/messages/NotificationCenter.h"
#include "engine/object/ClassInfo.h"
#include "engine/platform/Window.h"

REGISTER(ScreenSizeMonitor);

void ScreenSizeMonitor::OnStart() { Record(); }

void ScreenSizeMonitor::OnUpdate() {
    if (Window::Size() != lastSize) Record();
}

void ScreenSizeMonitor::Record() {
    lastSize = Window::Size();
    NotificationCenter::Post(NotificationType::ScreenSizeChanged);
}
