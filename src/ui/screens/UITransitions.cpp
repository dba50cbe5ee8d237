/*
 * Moves a part between a hidden and a shown position and fades its panel, starting from wherever
 * it is now, so that it can turn round halfway. OnCreate finds the panel and records the shown
 * position that the rest relies on. Movement, where enabled, carries the completion, so a part
 * that both moves and fades reports once. CompleteShow gives touch back, and CompleteHide switches
 * the object off.
 */
#include "ui/screens/UITransitions.h"

#include "core/tween/MyTween.h"
#include "ui/sound/SoundManager.h"

REGISTER(UITransitions);

void UITransitions::Describe(Class<UITransitions>& c) {
    c.Field("move", &UITransitions::isMovementEnabled);
    c.Field("hidden", &UITransitions::hiddenPosition);
    c.Field("lands", &UITransitions::lands);
    c.Field("fade", &UITransitions::fadeInAndOut);
    c.Field("fadedOut", &UITransitions::fadedOutAlpha);
    c.Field("fadedIn", &UITransitions::fadedInAlpha);
    c.Field("in", &UITransitions::transitionInTime);
    c.Field("out", &UITransitions::transitionOutTime);
    c.Field("introSound", &UITransitions::introSound);
    c.Field("outroSound", &UITransitions::outroSound);
}

void UITransitions::OnCreate() {
    panel = Host().Get<Panel>();
    if (!panel) panel = Host().Add<Panel>();
    // The panel's own opacity stays a factor: 0.8 at level 0.5 gives an alpha of 0.4.
    ownAlpha = panel->alpha;
    // Read before the part is moved away, or the shown position would be lost.
    shownPosition = Host().Position();
    if (isMovementEnabled) Host().SetPosition(hiddenPosition);
    if (fadeInAndOut) SetLevel(fadedOutAlpha);
}

void UITransitions::SetLevel(float newLevel) {
    level = newLevel;
    panel->alpha = ownAlpha * level;
}

// A little too far, and back.
static float Landing(float share) {
    constexpr float weight = 0.7f;
    // The curve gives 0 at share 0, 0.9625 at 0.5, about 1.017 at 0.7 and 1 at the end.
    const float left = share - 1;
    return 1 + left * left * ((weight + 1) * left + weight);
}

void UITransitions::Show(Done onComplete) {
    StopAll();
    // CompleteHide switches off the part itself, so an active parent is not enough.
    Host().SetActive(true);
    if (introSound != SoundEvent::Null) SoundManager::Play(introSound);
    // No touches while it comes in; CompleteShow allows them again.
    panel->isTouchable = false;
    if (isMovementEnabled && lands) {
        const Vec2 from = Host().Position();
        MyTween::ValueTo(*this, 0, 1, transitionInTime,
                         [this, from](float share) { Host().SetPosition(Eased(Landing, from, shownPosition, share)); },
                         {.OnComplete = [this, onComplete] { CompleteShow(onComplete); }, .useRealTime = true});
    } else if (isMovementEnabled) {
        MyTween::MoveTo(*this, shownPosition, transitionInTime,
                        {.OnComplete = [this, onComplete] { CompleteShow(onComplete); },
                         .useRealTime = true,
                         .coordinateSystem = CoordinateSystem::Local});
    }
    if (fadeInAndOut) {
        FadeTo(
            fadedInAlpha, transitionInTime,
            isMovementEnabled ? Done{} : [this, onComplete] { CompleteShow(onComplete); });
    }
    // Without movement or fade there is no tween to report, so it completes here, before OnShowing
    // is called.
    if (!isMovementEnabled && !fadeInAndOut) CompleteShow(onComplete);
    OnShowing();
}

void UITransitions::CompleteShow(const Done& onComplete) {
    if (onComplete) onComplete();
    panel->isTouchable = true;
}

void UITransitions::Hide(Done onComplete) {
    OnHiding();
    // The handle is empty if OnCreate has not run yet.
    if (panel) panel->isTouchable = false;
    const bool isStill = !isMovementEnabled && !fadeInAndOut;
    if (outroSound != SoundEvent::Null && Host().IsActive()) SoundManager::Play(outroSound);
    // Nothing would be seen of a tween on an inactive object, so the hide reports at once.
    if (isStill || !Host().IsActive()) {
        CompleteHide(onComplete);
        return;
    }
    if (isMovementEnabled) {
        MyTween::MoveTo(*this, hiddenPosition, transitionOutTime,
                        {.delay = waitBeforeOut,
                         .ease = Ease::easeInCubic,
                         .OnComplete = [this, onComplete] { CompleteHide(onComplete); },
                         .useRealTime = true,
                         .coordinateSystem = CoordinateSystem::Local});
    }
    if (fadeInAndOut) {
        FadeTo(
            fadedOutAlpha, transitionOutTime,
            isMovementEnabled ? Done{} : [this, onComplete] { CompleteHide(onComplete); }, waitBeforeOut);
    }
}

void UITransitions::CompleteHide(const Done& onComplete) {
    if (onComplete) onComplete();
    Host().SetActive(false);
}

void UITransitions::FadeTo(float target, float seconds, Done onComplete, float delay) {
    // Stops just the older fade, as two would both write the level; a movement goes on.
    if (fadeId != 0) MyTween::StopAnimation(*this, fadeId);
    fadeId = MyTween::ValueTo(*this, level, target, seconds, [this](float value) { SetLevel(value); },
                              {.delay = delay, .OnComplete = std::move(onComplete), .useRealTime = true});
}
