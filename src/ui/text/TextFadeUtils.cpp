/*
 * Changes a drawable's opacity frame by frame in a routine started on the caller's component. If
 * the drawable goes away in between, the routine ends without calling OnComplete.
 */
#include "ui/text/TextFadeUtils.h"

#include <algorithm>

#include "engine/time/Clock.h"

namespace {

Routine Fade(Handle<Drawable> text, float initAlpha, float endAlpha, float time, std::function<void()> OnComplete) {
    TextFadeUtils::SetAlpha(*text, initAlpha);
    float elapsed = 0;
    while (elapsed <= time) {
        co_await NextFrame();
        if (!text) co_return;
        elapsed += Clock::Delta();
        // The pass that goes beyond `time` sets endAlpha exactly, and it is also the last one.
        TextFadeUtils::SetAlpha(*text, elapsed > time ? endAlpha : Lerp(initAlpha, endAlpha, elapsed / time));
    }
    if (OnComplete) OnComplete();
}

Routine Appear(Handle<Drawable> img, float alpha, float perSecond, std::function<void()> OnComplete) {
    // The value is tested before it is shown: at 2 per second and 0.2 seconds a frame, 0, 0.4 and
    // 0.8 are shown, and 1.2 ends the fade.
    while (alpha >= 0 && alpha <= 1) {
        img->color.a = alpha;
        co_await NextFrame();
        if (!img) co_return;
        alpha += perSecond * Clock::Delta();
    }
    if (OnComplete) OnComplete();
}

}  // namespace

void TextFadeUtils::FadeText(Drawable& text, float initAlpha, float endAlpha, float time, Component& host,
                             std::function<void()> OnComplete) {
    host.Start(Fade(text, initAlpha, endAlpha, time, std::move(OnComplete)));
}

void TextFadeUtils::FadeImage(Drawable& img, bool fadeAway, float time, Component& host,
                              std::function<void()> OnComplete) {
    // The lower bound keeps a time of 0 from dividing by zero; it gives 1000 per second.
    const float perSecond = 1 / std::max(time, 0.001f);
    host.Start(Appear(img, fadeAway ? 1.0f : 0.0f, fadeAway ? -perSecond : perSecond, std::move(OnComplete)));
}

void TextFadeUtils::SetAlpha(Drawable& text, float alpha) { text.color.a = std::clamp(alpha, 0.0f, 1.0f); }
