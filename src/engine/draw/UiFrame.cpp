/*
 * Works out how many units of `reference` the window shows and scales the host object so that they
 * fill the height of the main camera's view; a board has its own fixed size and is not scaled.
 */
#include "engine/draw/UiFrame.h"

#include "engine/draw/Camera.h"
#include "engine/platform/Window.h"

Vec2 UiFrame::Size() const { return IsBoard() ? board : Window::Size() / PixelsPerUnit(reference); }

Rect UiFrame::SafeArea() const {
    if (IsBoard()) return {board * -0.5f, board * 0.5f};
    const float scale = PixelsPerUnit(reference);
    const Rect pixels = Window::SafeArea();
    const Vec2 center = Window::Size() * 0.5f;
    // Counted from the centre: at 2 pixels a unit in a window 1080 wide, a left edge at 0 becomes
    // (0 - 540) / 2 = -270.
    return {(pixels.min - center) / scale, (pixels.max - center) / scale};
}

void UiFrame::Fit() {
    if (IsBoard()) return;
    const float scale = Camera::MainViewSize().y / Size().y;
    if (Host().Scale() != Vec2{scale, scale}) Host().SetScale(scale);
}

void UiFrame::Describe(Class<UiFrame>& c) {
    c.Field("reference", &UiFrame::reference);
    c.Field("board", &UiFrame::board);
}

REGISTER(UiFrame);
