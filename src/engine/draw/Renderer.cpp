/*
 * Turns the draw list into one frame. GatherWorld walks the list in order and fills the batcher
 * that this namespace shares; DrawWorld then clears the window and flushes it. CountPaint flushes
 * the same content again and LastFrame reads its counts, so both speak of the last gathering.
 */
#include "engine/draw/Renderer.h"

#include "engine/draw/Batcher.h"
#include "engine/draw/Bounds.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/Graphics.h"
#include "engine/draw/Panel.h"
#include "engine/platform/Window.h"
#include "engine/text/Font.h"

namespace {

Batcher batcher;
Color background = Color::FromHex(0x271f63);

// What neighbours in the draw list share.
struct Surroundings {
    const Panel* panel = nullptr;
    Layer layer;
    Affine toScreen;
    float alpha = 1;

    // Called when panel or layer changes, so that neighbours with the same ones don't look up
    // camera, alpha and clipping again.
    void Enter(const Panel* newPanel, Layer newLayer) {
        panel = newPanel;
        layer = newLayer;
        const Camera* camera = Camera::For(layer);
        // A layer without a camera of its own is seen through the main one.
        toScreen = camera ? camera->ToScreen() : Camera::MainToScreen();
        alpha = panel ? panel->EffectiveAlpha() : 1;
        Rect clip;
        const bool isClipped = panel && panel->FindClip(clip);
        // FindClip answers in world units, but the batcher is given the clip on the screen, so
        // this needs `toScreen` from above.
        if (isClipped) clip = MapBounds(toScreen, clip);
        batcher.SetClip(isClipped ? &clip : nullptr);
    }
};

}  // namespace

namespace Renderer {

void SetBackground(Color color) { background = color; }

void GatherWorld() {
    Font::Refresh();
    batcher.Begin(Window::Size());
    Surroundings around;
    bool isFirst = true;
    for (const DrawList::Item& item : DrawList::Items()) {
        if (item.drawable->Host().IsDestroyed()) continue;  // the panels around it are gone already
        const Layer layer = DrawList::LayerOf(item);
        // The first item always enters: with no panel and an unset layer it would equal the fresh
        // `around` and be drawn without a camera.
        if (isFirst || item.panel != around.panel || layer != around.layer) around.Enter(item.panel, layer);
        isFirst = false;
        Drawable& drawable = *item.drawable;
        Color tint = drawable.Tint();
        tint.a *= around.alpha;
        // What can't be seen adds nothing to the batcher.
        if (tint.a <= 0) continue;
        batcher.SetPlace(around.toScreen * drawable.Place(), tint, drawable.effect);
        drawable.Draw(batcher);
    }
}

void DrawWorld() {
    GatherWorld();
    // Without a window the world is still gathered, just not drawn.
    if (!Window::IsOpen()) return;
    Graphics::Clear(background);
    batcher.Flush();
}

float CountPaint() {
    if (!Window::IsOpen()) return 0;
    Graphics::CountPaint(true);
    // Counting starts from an empty target, so that the background adds nothing to the mean.
    Graphics::Clear({0, 0, 0, 0});
    batcher.Flush();
    const float paint = Graphics::MeanPaint();
    Graphics::CountPaint(false);
    Graphics::Clear(background);  // the window keeps its picture
    batcher.Flush();
    return paint;
}

Count LastFrame() { return {.quads = batcher.QuadCount(), .calls = batcher.CallCount()}; }

}  // namespace Renderer
