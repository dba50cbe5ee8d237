/*
 * Keeps a cover and its spinner up while at least one show request is unreleased. The first show
 * and the last hide start a fade routine.
 */
#include "ui/dialogs/UIBlockingThrobbler.h"

#include "core/messages/NotificationCenter.h"
#include "engine/time/Clock.h"

REGISTER(UIBlockingThrobbler);

void UIBlockingThrobbler::Describe(Class<UIBlockingThrobbler>& c) {
    c.Field("sceneFader", &UIBlockingThrobbler::sceneFader);
    c.Field("spinner", &UIBlockingThrobbler::spinner);
    c.Field("content", &UIBlockingThrobbler::content);
}

void UIBlockingThrobbler::OnStart() {
    content->SetActive(false);
    NotificationCenter::AddListener({this, &UIBlockingThrobbler::OnShow}, NotificationType::UI_ShowBlockingThrobbler);
    NotificationCenter::AddListener({this, &UIBlockingThrobbler::OnHide}, NotificationType::UI_HideBlockingThrobbler);
}

void UIBlockingThrobbler::OnShow() {
    if (++count > 1) return;
    content->SetActive(true);
    FadeTo(FULLY_OPAQUE);
}

void UIBlockingThrobbler::OnHide() {
    // An unmatched release leaves the count at zero, so it can't cancel out a later request.
    if (count == 0 || --count > 0) return;
    FadeTo(FULLY_TRANSPARENT);
}

// From where it stands: a show takes over from a cover that is on its way out.
void UIBlockingThrobbler::FadeTo(float alpha) {
    Stop(fade);
    fade = Start(Fade(alpha));
}

Routine UIBlockingThrobbler::Fade(float alpha) {
    const float start = sceneFader->alpha;
    // Unscaled time keeps the fade running when game time is slowed or stopped.
    for (float passed = 0; passed < FADE_TIME; passed += Clock::UnscaledDelta()) {
        SetAlpha(Lerp(start, alpha, passed / FADE_TIME));
        co_await NextFrame();
    }
    // The loop ends short of the full share, so the exact target is set here. Content goes off
    // only after a completed fade-out; a show that stops the routine earlier finds it still
    // active.
    SetAlpha(alpha);
    if (alpha == FULLY_TRANSPARENT) content->SetActive(false);
}

void UIBlockingThrobbler::SetAlpha(float alpha) {
    sceneFader->alpha = alpha;
    // Scaled so that the spinner is fully visible at full cover: 0.25 gives 0.5, and 0.5 gives 1.
    if (spinner) spinner->alpha = alpha / FULLY_OPAQUE;
}
