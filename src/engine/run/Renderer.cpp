/*
 * Turns the draw list into batches and flushes them to the window. Gathering fills one batcher
 * with what is drawn directly; under a veil at rest, a kept backdrop stands for the items beneath,
 * which go to a second batcher only when that backdrop is due. DrawWorld gathers, renews the
 * backdrop, then flushes. CountPaint and LastFrame read what the last gathering left behind, so
 * they must come after it.
 */
#include "engine/run/Renderer.h"

#include <span>

#include "engine/draw/Backdrop.h"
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
Batcher below;  // what lies under a standing veil
Backdrop backdrop;
// Decided anew by each gathering. While false, the second batcher may still hold an older frame,
// so it is neither drawn nor counted.
bool isBackdropDue = false;
Color background = Color::FromHex(0x271f63);

// What neighbours in the draw list share.
struct Surroundings {
    const Panel* panel = nullptr;
    Layer layer;
    Affine toScreen;
    float alpha = 1;

    void Enter(const Panel* newPanel, Layer newLayer, Batcher& into) {
        panel = newPanel;
        layer = newLayer;
        const Camera* camera = Camera::For(layer);
        toScreen = camera ? camera->ToScreen() : Camera::MainToScreen();
        alpha = panel ? panel->EffectiveAlpha() : 1;
        Rect clip;
        const bool isClipped = panel && panel->FindClip(clip);
        if (isClipped) clip = MapBounds(toScreen, clip);
        into.SetClip(isClipped ? &clip : nullptr);
    }
};

void Gather(std::span<const DrawList::Item> items, Batcher& into) {
    Surroundings around;
    bool isFirst = true;
    for (const DrawList::Item& item : items) {
        if (item.drawable->Host().IsDestroyed()) continue;  // the panels around it are gone already
        const Layer layer = DrawList::LayerOf(item);
        // Neighbours share clip, alpha and transform, so these are looked up only when panel or
        // layer changes. The first item needs its own check: with no panel and the default layer
        // it would look unchanged, and no clip would be set.
        if (isFirst || item.panel != around.panel || layer != around.layer) around.Enter(item.panel, layer, into);
        isFirst = false;
        Drawable& drawable = *item.drawable;
        Color tint = drawable.Tint();
        tint.a *= around.alpha;
        if (tint.a <= 0) continue;
        into.SetPlace(around.toScreen * drawable.Place(), tint, drawable.effect);
        drawable.Draw(into);
    }
}

// The uppermost that has come to rest; 0 where there is none.
std::size_t FindStandingVeil(std::span<const DrawList::Item> items) {
    // Stops before index 0, which stands for "none": of three items it looks at 2, then 1. A veil
    // at 0 has nothing beneath it to save.
    for (std::size_t i = items.size(); i-- > 1;) {
        const DrawList::Item& item = items[i];
        if (!item.isVeil || item.drawable->Host().IsDestroyed()) continue;
        // Behind a panel that is still fading, the world has to be drawn live.
        if (!item.panel || item.panel->EffectiveAlpha() >= 1) return i;
    }
    return 0;
}

}  // namespace

namespace Renderer {

void SetBackground(Color color) { background = color; }

void GatherWorld() {
    Font::Refresh();
    const std::span<const DrawList::Item> items = DrawList::Items();
    const std::size_t veil = Window::IsOpen() ? FindStandingVeil(items) : 0;
    batcher.Begin(Window::Size(), background);
    if (veil > 0) {
        backdrop.Draw(batcher, *items[veil].drawable);
    } else {
        backdrop.Forget();
    }
    Gather(items.subspan(veil), batcher);
    isBackdropDue = veil > 0 && backdrop.IsDue(batcher);
    if (!isBackdropDue) return;
    below.Begin(Window::Size(), background);
    Gather(items.first(veil), below);
}

void DrawWorld() {
    GatherWorld();
    if (!Window::IsOpen()) return;
    if (isBackdropDue) backdrop.Renew(below);
    Graphics::FitWindow();
    batcher.Flush();
}

float CountPaint() {
    if (!Window::IsOpen()) return 0;
    Graphics::CountPaint(true);
    batcher.Flush();
    float paint = Graphics::MeanPaint();
    if (isBackdropDue) {
        below.Flush();
        // The share applies to both sides of the backdrop, hence the square: at a share of 0.5, a
        // mean paint of 2 would add 0.5.
        paint += Graphics::MeanPaint() * Backdrop::share * Backdrop::share;
    }
    Graphics::CountPaint(false);
    batcher.Flush();  // the window keeps its picture
    return paint;
}

Count LastFrame() {
    Count count{.quads = batcher.QuadCount(), .calls = batcher.CallCount()};
    if (isBackdropDue) count = {count.quads + below.QuadCount(), count.calls + below.CallCount()};
    return count;
}

}  // namespace Renderer
