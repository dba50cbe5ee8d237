#include "ui/screens/SceneFader.h"

#include <utility>

#include "core/tween/MyTween.h"
#include "engine/input/TouchArea.h"

static const Registered<SceneFader> registered("SceneFader");

void SceneFader::OnStart() {
    Host().Get<Sprite>()->color.a = FULLY_OPAQUE;
    FadeToScene();
}

// What is on its way out takes no more touches.
void SceneFader::TakeTouches(bool isOn) {
    if (TouchArea* cover = Host().Get<TouchArea>()) cover->SetEnabled(isOn);
}

void SceneFader::FadeToBlack(std::function<void()> onComplete, float fadeTime, float fadeDelay) {
    Host().SetActive(true);
    TakeTouches(true);
    FadeTo(FULLY_OPAQUE, fadeTime, fadeDelay, std::move(onComplete));
}

void SceneFader::FadeToScene(std::function<void()> onComplete, float fadeTime, float fadeDelay) {
    if (!Host().IsActive()) return;
    TakeTouches(false);
    FadeTo(FULLY_TRANSPARENT, fadeTime, fadeDelay, [this, onComplete = std::move(onComplete)] {
        Host().SetActive(false);
        if (onComplete) onComplete();
    });
}

void SceneFader::FadeTo(float alpha, float fadeTime, float fadeDelay, std::function<void()> onComplete) {
    if (_animId) MyTween::StopAnimation(*this, std::exchange(_animId, 0));
    Sprite& cover = *Host().Get<Sprite>();
    if (cover.color.a == alpha) {
        if (onComplete) onComplete();  // it may begin the next fade
        return;
    }
    const auto complete = [this, onComplete = std::move(onComplete)] {
        _animId = 0;
        if (onComplete) onComplete();
    };
    // The cover lives on this component's own object, so it outlives the tween.
    _animId = MyTween::ValueTo(*this, cover.color.a, alpha, fadeTime, [&cover](float value) { cover.color.a = value; },
                               {.delay = fadeDelay, .OnComplete = complete});
}
