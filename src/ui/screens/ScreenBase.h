// An object that comes and goes with the transitions of its parts.
#pragma once

#include <memory>
#include <vector>

#include "engine/object/Object.h"
#include "ui/screens/Callbacks.h"

class UITransitions;

class ScreenBase : public Component {
  public:
    // What a show is given before OnShowComplete, and the longest that a hide may take.
    static constexpr float MAX_TRANSITION_TIME = 0.5f;
    static constexpr float longestHide = 1;

    void Show();
    virtual void Hide(bool destroyImmediately);
    // Another screen lay over this one and has gone. What this one was in the middle of has stopped: it ends or begins
    // anew here.
    virtual void ComeBack() { Show(); }
    bool IsShowing() const { return isShowing; }
    bool IsHiding() const { return isHiding; }

    Callbacks<> OnShowComplete;
    Callbacks<bool> OnHideStarting;  // whether it will be destroyed
    Callbacks<> OnHideComplete;
    // It is shown again while it hides: active still, it gets no enable step of its own.
    Callbacks<> OnTurnedAround;

    void OnDisable() override;

    static void Describe(Class<ScreenBase>& c);

  private:
    void HideTransitionsComplete(bool destroyImmediately);
    Routine CompleteShow();
    Routine CompleteHideInTime(bool destroyImmediately);
    const std::vector<Handle<UITransitions>>& Elements();

    std::vector<Handle<UITransitions>> elements;
    bool areElementsKnown = false;
    bool isHiding = false;
    bool isShowing = false;
    int hideNumber = 0;  // tells reports of an earlier hide from those of the running one
};
