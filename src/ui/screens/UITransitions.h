// Brings a part of a screen in and takes it out: it slides, fades, or both, in real time, with a sound.
#pragma once

#include <functional>

#include "engine/draw/Panel.h"
#include "engine/object/Object.h"
#include "ui/screens/Callbacks.h"
#include "ui/sound/SoundEvent.h"

class UITransitions : public Component {
  public:
    using Done = std::function<void()>;

    // `onComplete` runs once when it is in. A hide that is running turns round and never reports.
    void Show(Done onComplete = {});
    // `onComplete` runs once, just before the object is switched off.
    void Hide(Done onComplete = {});

    Callbacks<> OnShowing;
    Callbacks<> OnHiding;

    bool isMovementEnabled = true;
    Vec2 hiddenPosition;
    bool lands = false;  // with some weight, as paper does
    bool fadeInAndOut = false;
    float fadedOutAlpha = 0;
    float fadedInAlpha = 1;
    float transitionInTime = 0.5f;
    float transitionOutTime = 0.5f;
    float waitBeforeOut = 0;  // something is still to be seen
    SoundEvent introSound = SoundEvent::Null;
    SoundEvent outroSound = SoundEvent::Null;

    void OnCreate() override;
    static void Describe(Class<UITransitions>& c);

  private:
    void FadeTo(float level, float seconds, Done onComplete, float delay = 0);
    void SetLevel(float newLevel);
    void CompleteShow(const Done& onComplete);
    void CompleteHide(const Done& onComplete);

    Handle<Panel> panel;  // carries opacity and touch for all below
    Vec2 shownPosition;
    float ownAlpha = 1;
    float level = 1;
    int fadeId = 0;
};
