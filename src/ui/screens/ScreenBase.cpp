/*
 * Shows and hides an object together with the UITransitions below it. Show starts the parts and
 * reports after a fixed time; Hide waits for the parts to report, with a timer as the upper limit.
 * A hide that runs to its end does so in HideTransitionsComplete, while isHiding and hideNumber
 * keep a late report from ending one that was turned round or replaced.
 */
#include "ui/screens/ScreenBase.h"

#include "core/App.h"
#include "ui/screens/UITransitions.h"

namespace {
REGISTER(ScreenBase);
}

void ScreenBase::Describe(Class<ScreenBase>&) {}

const std::vector<Handle<UITransitions>>& ScreenBase::Elements() {
    // Searched for once: parts added later are not found, and destroyed ones leave empty handles.
    if (!std::exchange(areElementsKnown, true)) {
        for (UITransitions* element : Host().GetAllInChildren<UITransitions>(Search::All)) elements.push_back(element);
    }
    return elements;
}

void ScreenBase::Show() {
    const bool isTurnedAround = std::exchange(isHiding, false) && Host().IsActive();
    if (isTurnedAround) OnTurnedAround();
    Host().SetActive(true);
    // Ends the timer of a hide that was running, which would otherwise switch the screen off
    // again.
    StopAll();
    Host().Send("ShowMsg");
    for (const Handle<UITransitions>& element : Elements()) {
        if (!element) continue;
        element->Show();
        isShowing = true;
    }
    if (Elements().empty()) {
        OnShowComplete();
    } else {
        Start(CompleteShow());
    }
}

Routine ScreenBase::CompleteShow() {
    co_await Seconds(MAX_TRANSITION_TIME);
    OnShowComplete();
}

void ScreenBase::Hide(bool destroyImmediately) {
    if (isHiding) return;
    isHiding = true;
    const int number = ++hideNumber;
    OnHideStarting(destroyImmediately);
    if (!Host().IsActive()) {
        HideTransitionsComplete(destroyImmediately);
        return;
    }
    StopAll();
    Host().Send("HideMsg");
    Start(CompleteHideInTime(destroyImmediately));

    // Shared by the callbacks, which outlive this call. With no live part none of them runs, and
    // the timer ends the hide after a second.
    auto waiting = std::make_shared<std::size_t>(Elements().size());
    const Handle<ScreenBase> self = this;
    for (const Handle<UITransitions>& element : Elements()) {
        if (!element) {
            --*waiting;
            continue;
        }
        element->Hide([self, waiting, number, destroyImmediately] {
            const bool isLast = --*waiting == 0;
            if (isLast && self && self->isHiding && self->hideNumber == number) {
                self->HideTransitionsComplete(destroyImmediately);
            }
        });
    }
}

// For parts that never report.
Routine ScreenBase::CompleteHideInTime(bool destroyImmediately) {
    co_await RealSeconds(longestHide);
    HideTransitionsComplete(destroyImmediately);
}

void ScreenBase::HideTransitionsComplete(bool destroyImmediately) {
    // Cleared first: SetActive runs OnDisable, which would come back here while isHiding is set.
    isHiding = false;
    Host().SetActive(false);
    isShowing = false;
    OnHideComplete();
    if (destroyImmediately) Destroy();
}

// Somebody else switched the object off in the middle of a hide.
void ScreenBase::OnDisable() {
    if (!App::isQuitting && isHiding) HideTransitionsComplete(false);
}
