#include "ui/text/TextFadeUtils.h"

#include <algorithm>
#include <utility>

#include "engine/time/Clock.h"

namespace {

using Done = std::function<void()>;

Routine RunTextFade(Handle<Drawable> text, float initAlpha, float endAlpha, float time, Done onComplete) {
    float alpha = initAlpha;
    for (float passed = 0; text && passed <= time; passed += Clock::Delta()) {
        if (passed > 0) alpha += (endAlpha - initAlpha) / time * Clock::Delta();
        TextFadeUtils::SetAlpha(*text, alpha);
        co_await NextFrame();
    }
    if (text) TextFadeUtils::SetAlpha(*text, endAlpha);
    if (onComplete) onComplete();
}

Routine RunImageFade(Handle<Drawable> image, bool fadeAway, float time, Done onComplete) {
    image->color.a = fadeAway ? 1 : 0;
    while (true) {
        co_await NextFrame();
        if (!image) co_return;
        const float step = Clock::Delta() / time;
        const float next = image->color.a + (fadeAway ? -step : step);
        if (!(next >= 0 && next <= 1)) break;
        image->color.a = next;
    }
    if (onComplete) onComplete();
}

}  // namespace

void TextFadeUtils::FadeText(Drawable& text, float initAlpha, float endAlpha, float time, Component& host,
                             Done OnComplete) {
    host.Start(RunTextFade(&text, initAlpha, endAlpha, time, std::move(OnComplete)));
}

void TextFadeUtils::FadeImage(Drawable& img, bool fadeAway, float time, Component& host, Done OnComplete) {
    host.Start(RunImageFade(&img, fadeAway, time, std::move(OnComplete)));
}

void TextFadeUtils::SetAlpha(Drawable& text, float alpha) { text.color.a = std::clamp(alpha, 0.0f, 1.0f); }
