#include "ui/widgets/AndroidBackButton.h"

#include <tuple>

#include "engine/draw/Panel.h"
#include "engine/draw/Sprite.h"
#include "engine/input/Input.h"
#include "engine/input/TouchArea.h"
#include "engine/time/Clock.h"
#include "ports/Port.h"
#include "ports/TutorialPort.h"

namespace {

REGISTER(AndroidBackButton);
REGISTER(AndroidBackButtonUI);

constexpr int ofLevelInfo = 2;  // while it explains something, a video or a question above it can still be left

// Who answers the key in this frame. The claim holds no longer: its owner may be gone before it acts.
struct Claim {
    Handle<BackKeyCandidate> owner;
    std::tuple<bool, int, int> rank;
    long long frame = -1;
} strongest;

}  // namespace

// A hidden button doesn't count. What has no picture of its own covers the screen as long as it is there.
bool BackKeyCandidate::IsInPlay() const {
    const Sprite* sprite = Host().GetInChildren<Sprite>();
    return !sprite || sprite->IsEnabled();
}

int BackKeyCandidate::LayerRank() const {
    for (const Object* object = &Host(); object; object = object->Parent()) {
        const Panel* panel = object->Get<Panel>();
        if (panel && panel->layer.IsSet()) return panel->layer.Rank();
    }
    return 0;
}

void BackKeyCandidate::OnUpdate() {
    if (!Input::WasKeyPressed(Input::backKey) || !IsInPlay()) return;
    if (priority <= ofLevelInfo && Port<TutorialPort>::Get().IsExplainingLevelInfo()) return;
    const std::tuple rank(IsOfNewerScreen(), LayerRank(), priority);
    if (strongest.frame == Clock::Frame() && strongest.rank >= rank) return;
    strongest = {*this, rank, Clock::Frame()};
    Start(Act());
}

Routine BackKeyCandidate::Act() {
    co_await EndOfFrame();
    if (strongest.owner.Get() != this) co_return;
    strongest = {};
    TouchArea* button = Host().Get<TouchArea>();
    if (sendOnAndroidBackClickedMsg) {
        Host().Send("OnAndroidBackClickedMsg");
    } else if (button) {
        button->Click();
    }
}
