#include "engine/draw/UiFrame.h"

#include "engine/draw/Camera.h"
#include "engine/platform/Window.h"

Vec2 UiFrame::Size() const { return Window::Size() / PixelsPerUnit(reference); }

Rect UiFrame::SafeArea() const {
    const float scale = PixelsPerUnit(reference);
    const Rect pixels = Window::SafeArea();
    const Vec2 center = Window::Size() * 0.5f;
    return {(pixels.min - center) / scale, (pixels.max - center) / scale};
}

void UiFrame::Fit() {
    const float scale = Camera::MainViewSize().y / Size().y;
    if (Host().Scale() != Vec2{scale, scale}) Host().SetScale(scale);
}

void UiFrame::Describe(Class<UiFrame>& c) { c.Field("reference", &UiFrame::reference); }

REGISTER(UiFrame);
