/*
 * Fades a cover in and out by moving one number, _covered, between 0 (clear) and 1 (hidden).
 * FadeToBlack and FadeToScene both go through FadeTo, whose tween hands Cover the value of the
 * moment; Cover colours the sky, and PlaceClouds turns the same value into cloud positions.
 * OnBegin must have stored the resting places before a cloud is placed. Until the first
 * FadeToScene completes, _isDark puts a plain night colour in place of clouds and sky.
 */
#include "ui/screens/SceneFader.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/tween/MyTween.h"
#include "engine/draw/UiFrame.h"
#include "engine/input/TouchArea.h"
#include "engine/time/Clock.h"

REGISTER(SceneFader);

void SceneFader::Describe(Class<SceneFader>& c) {
    c.Field("clouds", &SceneFader::clouds);
    c.Field("sky", &SceneFader::sky);
}

void SceneFader::OnBegin() {
    // _resting runs parallel to clouds by index, so clouds must not grow after this.
    for (const auto& cloud : clouds) _resting.push_back(cloud->Host().Position());
}

void SceneFader::OnStart() {
    Cover(1);
    FadeToScene();
}

// Those in front catch more light.
void SceneFader::SetSky(Color newSky, Color cloudColor) {
    sky = newSky;
    constexpr float brightest = 0.6f;
    const float step = brightest / static_cast<float>(clouds.size());
    for (std::size_t i = 0; i < clouds.size(); ++i) {
        // With three clouds the shares are 0.2, 0.4 and 0.6 of the way to the default colour.
        clouds[i]->color = Lerp(cloudColor, Color{}, step * static_cast<float>(i + 1));
    }
}

// What is on its way out takes no more touches.
void SceneFader::TakeTouches(bool isOn) {
    if (TouchArea* cover = Host().Get<TouchArea>()) cover->SetEnabled(isOn);
}

void SceneFader::FadeToBlack(std::function<void()> onComplete, float fadeTime, float fadeDelay) {
    Host().SetActive(true);
    TakeTouches(true);
    FadeTo(1, fadeTime, fadeDelay, std::move(onComplete));
}

void SceneFader::FadeToScene(std::function<void()> onComplete, float fadeTime, float fadeDelay) {
    // Returns without calling onComplete, so a caller can't count on it when nothing is covered.
    if (!Host().IsActive()) return;
    TakeTouches(false);
    FadeTo(0, fadeTime, fadeDelay, [this, onComplete = std::move(onComplete)] {
        // Switched off before onComplete runs, since that may call FadeToBlack, which switches the
        // object on again.
        Host().SetActive(false);
        _isDark = false;
        _drift = 0;
        if (onComplete) onComplete();
    });
}

// One that still waits for its delay can't be stopped: it runs out unseen.
void SceneFader::FadeTo(float share, float fadeTime, float fadeDelay, std::function<void()> onComplete) {
    // Raised even when there is nothing to move, so that the callbacks of an older tween fall
    // silent.
    const int fade = ++_fade;
    if (_covered == share) {
        if (onComplete) onComplete();  // it may begin the next fade
        return;
    }
    const auto cover = [this, fade](float value) {
        if (fade == _fade) Cover(value);
    };
    const auto complete = [this, fade, onComplete = std::move(onComplete)] {
        if (fade == _fade && onComplete) onComplete();
    };
    MyTween::ValueTo(*this, _covered, share, fadeTime, cover,
                     {.delay = fadeDelay, .ease = Ease::easeOutCubic, .OnComplete = complete});
}

// The sky shows only where clouds are on their way to cover it.
void SceneFader::Cover(float share) {
    constexpr float skyBegins = 0.75f;
    constexpr unsigned night = 0x2a1a5e;
    _covered = share;
    Sprite& behind = *Host().Get<Sprite>();
    behind.color = _isDark ? Color::FromHex(night, share) : sky;
    // At a share of 0.75 the sky is still transparent, at 0.9 its alpha is 0.6, and at 1 it is
    // full.
    if (!_isDark) behind.color.a = std::max(0.0f, (share - skyBegins) / (1 - skyBegins));
    for (const auto& cloud : clouds) cloud->Host().SetActive(!_isDark);
    PlaceClouds();
}

void SceneFader::PlaceClouds() {
    constexpr Vec2 designedHalf{540, 960};
    constexpr float lastLag = 0.36f;  // of the whole way
    const float lag = lastLag / static_cast<float>(clouds.size());
    const UiFrame* frame = Host().Get<UiFrame>();
    const Vec2 half = frame ? frame->Size() * 0.5f : designedHalf;
    // A frame smaller than the designed one keeps the designed distances.
    const Vec2 larger{std::max(1.0f, half.x / designedHalf.x), std::max(1.0f, half.y / designedHalf.y)};
    for (std::size_t i = 0; i < clouds.size(); ++i) {
        const float late = lag * static_cast<float>(clouds.size() - 1 - i);
        // With three clouds the last sets out at once and the first at 0.24; that one arrives at
        // 0.24 + 0.64 = 0.88, so all lie in place before the cover is complete.
        const float share = std::clamp((_covered - late) / (1 - lastLag), 0.0f, 1.0f);
        Object& cloud = clouds[i]->Host();
        const float side = _resting[i].x < 0 ? -1.0f : 1.0f;
        const float outside = side * (designedHalf.x * larger.x + clouds[i]->Size().x * cloud.Scale().y / 2);
        const float turn = _drift + 1.9f * static_cast<float>(i);
        const Vec2 sway{50 * std::sin(turn), 22 * std::sin(1.6f * turn)};
        const Vec2 resting{_resting[i].x * larger.x, _resting[i].y * larger.y};
        cloud.SetPosition({Lerp(outside, resting.x + sway.x, share), resting.y + sway.y});
    }
}

// They never stand still, however long the next scene takes.
void SceneFader::OnUpdate() {
    if (_isDark) return;
    _drift += Clock::Delta();
    PlaceClouds();
}
