/*
 * Fades the drawables below its object with one common alpha, and keeps their Sway effects off
 * until a fade in has finished. FadeIn and FadeOut both go through Fade, which replaces a running
 * animation; isShowing tells which way the last one went.
 */
#include "map/life/FadeWidgetsController.h"

#include <utility>

#include "core/tween/MyTween.h"
#include "ui/effects/Sway.h"

REGISTER(FadeWidgetsController);

void FadeWidgetsController::Describe(Class<FadeWidgetsController>& c) {
    c.Field("fadeTime", &FadeWidgetsController::fadeTime);
}

void FadeWidgetsController::OnCreate() {
    for (Drawable* widget : Host().GetAllInChildren<Drawable>(Search::All)) widgets.emplace_back(widget);
    for (Sway* tween : Host().GetAllInChildren<Sway>(Search::All)) tweens.emplace_back(tween);
    UpdateAlpha(0);
    SetAlphaTweensEnabled(false);
}

void FadeWidgetsController::UpdateAlpha(float alpha) {
    for (const auto& widget : widgets) widget->color.a = alpha;
}

void FadeWidgetsController::SetAlphaTweensEnabled(bool on) {
    for (const auto& tween : tweens) tween->SetEnabled(on);
}

void FadeWidgetsController::Fade(float target, bool pulsesThen) {
    if (animId) MyTween::StopAnimation(*this, std::exchange(animId, 0));
    if (!IsRunning()) return;
    animId = MyTween::ValueTo(*this, widgets[0]->color.a, target, fadeTime, [this](float alpha) { UpdateAlpha(alpha); },
                              {.OnComplete = [this, pulsesThen] {
                                  animId = 0;
                                  // The effects wait for the end of the fade, so that they don't
                                  // work on the widgets along with it.
                                  if (pulsesThen) SetAlphaTweensEnabled(true);
                              }});
}

void FadeWidgetsController::FadeIn() {
    // The exchange reads and sets the state in one step, so a second call in a row does nothing.
    // An empty group leaves here, which keeps widgets[0] valid further on.
    if (widgets.empty() || std::exchange(isShowing, true)) return;
    Fade(lastAlpha, true);
}

void FadeWidgetsController::FadeOut() {
    if (widgets.empty() || !std::exchange(isShowing, false)) return;
    SetAlphaTweensEnabled(false);
    // The first widget speaks for the whole group, and its alpha becomes the target of the next
    // FadeIn.
    lastAlpha = widgets[0]->color.a;
    Fade(0, false);
}
