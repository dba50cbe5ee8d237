/*
 * Holds four independent components. The colour and size ones close a share of the remaining gap
 * in each frame, so they start fast and slow down; the texture one advances an offset by elapsed
 * time and wraps it. SetRenderQueue acts once, at the start, and then leaves its drawable alone.
 */
#include "ui/effects/WidgetMotion.h"

#include <cmath>

#include "engine/base/Random.h"
#include "engine/time/Clock.h"

namespace {
const Registered<ButtonColorLerp> registeredColor("ButtonColorLerp");
const Registered<WidgetSizeLerp> registeredSize("WidgetSizeLerp");
const Registered<UITextureAnimation> registeredTexture("UITextureAnimation");
const Registered<SetRenderQueue> registeredQueue("SetRenderQueue");
}  // namespace

void ButtonColorLerp::Describe(Class<ButtonColorLerp>& c) { c.Field("speed", &ButtonColorLerp::_speed); }

void ButtonColorLerp::OnUpdate() {
    // Capped at 1 so that a long frame lands on the target and doesn't overshoot it. At speed 1, a
    // frame of 1/60 second covers a sixtieth of what is left.
    const float way = std::min(Clock::Delta() * _speed, 1.0f);
    for (Sprite* sprite : Host().GetAllInChildren<Sprite>()) sprite->color = Lerp(sprite->color, _target, way);
}

void WidgetSizeLerp::Describe(Class<WidgetSizeLerp>& c) { c.Field("speed", &WidgetSizeLerp::_speed); }

// The full size has to be read before OnUpdate begins to overwrite it with the growing one.
void WidgetSizeLerp::OnEnable() {
    _widget = Host().Get<Sprite>();
    if (_widget) _target = _widget->Size();
}

void WidgetSizeLerp::OnUpdate() {
    if (!_widget) return;
    // Compared with a squared length, so it means a distance of about 0.32.
    constexpr float close = 0.1f;  // squared
    const Vec2 left = _target - _origin;
    const bool hasArrived = left.x * left.x + left.y * left.y < close;
    // Shares of a gap don't close it fully, and the size is cut to whole numbers below: for a
    // target of 200, an origin of 199.9 would show as 199. The snap makes it 200.
    _origin = hasArrived ? _target : _origin + left * std::min(Clock::Delta() * _speed, 1.0f);
    // A side of zero would ask for the picture's own.
    _widget->size = {std::max(std::trunc(_origin.x), 1.0f), std::max(std::trunc(_origin.y), 1.0f)};
}

void UITextureAnimation::Describe(Class<UITextureAnimation>& c) { c.Field("uvSpeed", &UITextureAnimation::uvSpeed); }

void UITextureAnimation::OnCreate() {
    _uiTexture = Host().Get<Sprite>();
    _uv = {Random::Between(0.0f, 1.0f), Random::Between(0.0f, 1.0f)};
    Scroll();
}

void UITextureAnimation::OnUpdate() {
    _uv += uvSpeed * Clock::Delta();
    // A shift by a whole tile looks the same, so 1.02 may become 0.02; the small value keeps its
    // precision however long it runs.
    _uv = {std::fmod(_uv.x, 1.0f), std::fmod(_uv.y, 1.0f)};
    Scroll();
}

void UITextureAnimation::Scroll() {
    const Picture* picture = _uiTexture ? _uiTexture->image.Get() : nullptr;
    if (picture) _uiTexture->scroll = _uv * picture->size;
}

void SetRenderQueue::Describe(Class<SetRenderQueue>& c) {
    c.Field("renderQueue", &SetRenderQueue::renderQueue);
    c.Field("sortOrder", &SetRenderQueue::sortOrder);
}

void SetRenderQueue::OnStart() {
    constexpr int queueOfWidgets = 3000;
    Drawable* drawable = Host().Get<Drawable>();
    if (!drawable) return;
    // Depth counts from the widgets' queue: 3000 gives 0 and 3001 gives 1.
    drawable->depth = renderQueue - queueOfWidgets;
    drawable->order = sortOrder;
}
