/*
 * Fits a canvas to the screen it hosts: copies layer and order to the panel, chooses the reference
 * size of the frame and takes the screen in as a child. Panel and frame may each be absent, and
 * their part is then skipped.
 */
#include "ui/screens/CanvasLoader.h"

#include "engine/draw/Panel.h"
#include "engine/draw/UiFrame.h"
#include "engine/platform/Window.h"
#include "ui/screens/UIScreenBase.h"

REGISTER(CanvasLoader);

void CanvasLoader::Describe(Class<CanvasLoader>& c) { c.Field("content", &CanvasLoader::content); }

void CanvasLoader::SetScreenCanvasData(UIScreenBase& hostedScreen) {
    screen = hostedScreen;
    if (Panel* panel = Host().Get<Panel>()) {
        panel->layer = Layer(hostedScreen.sortingLayer.name);
        panel->order = hostedScreen.orderInLayer;
    }
    if (UiFrame* frame = Host().Get<UiFrame>()) {
        // A window of 1536 by 2048 has 0.75 and keeps the height; 1080 by 1920 has exactly 0.5625,
        // which isn't greater, and keeps the width.
        const bool keepsHeight = Window::Size().x / Window::Size().y > narrowestKeptHeight;
        frame->reference = keepsHeight ? Vec2{0, static_cast<float>(hostedScreen.canvasScaleHeight)}
                                       : Vec2{static_cast<float>(hostedScreen.canvasScaleWidth), 0};
    }
    hostedScreen.Host().SetParent(content ? content.Get() : &Host());
}
