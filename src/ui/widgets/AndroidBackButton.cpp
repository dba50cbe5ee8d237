#include "ui/widgets/AndroidBackButton.h"

#include "engine/draw/Sprite.h"
#include "engine/input/Input.h"
#include "engine/input/TouchArea.h"
#include "engine/time/Clock.h"
#include "ports/Port.h"
#include "ports/TutorialPort.h"

namespace {
const Registered<AndroidBackButton> registeredOlder("AndroidBackButton");
const Registered<AndroidBackButtonUI> registeredNewer("AndroidBackButtonUI");
}  // namespace

AndroidBackButton::Claim& AndroidBackButton::Strongest() const {
    static Claim claim;
    return claim;
}

AndroidBackButtonUI::Claim& AndroidBackButtonUI::Strongest() const {
    static Claim claim;
    return claim;
}

// The application's candidate has nothing to show; the others count only while they can be seen.
bool BackKeyCandidate::IsInPlay() const {
    const Sprite* sprite = Host().GetInChildren<Sprite>();
    return sendOnAndroidBackClickedMsg ? !sprite : sprite && sprite->IsEnabled();
}

void BackKeyCandidate::OnUpdate() {
    if (!Input::WasKeyPressed(Input::backKey) || !IsInPlay()) return;
    if (Port<TutorialPort>::Get().IsExplainingLevelInfo()) return;
    Claim& strongest = Strongest();
    // A claim holds for its frame only: its owner may be gone before it acts.
    if (strongest.frame == Clock::Frame() && strongest.priority >= priority) return;
    strongest = {priority, Clock::Frame()};
    Start(Act());
}

Routine BackKeyCandidate::Act() {
    co_await EndOfFrame();
    if (Strongest().priority != priority) co_return;
    Strongest().priority = -1;
    TouchArea* button = Host().Get<TouchArea>();
    if (sendOnAndroidBackClickedMsg) {
        Host().Send("OnAndroidBackClickedMsg");
    } else if (button) {
        button->Click();
    }
}
