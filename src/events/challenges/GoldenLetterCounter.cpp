#include "events/challenges/GoldenLetterCounter.h"

#include <algorithm>

#include "core/tween/MyTween.h"
#include "engine/base/Text.h"
#include "engine/object/Template.h"
#include "events/challenges/WeeklyChallengeData.h"
#include "play/board/LevelView.h"
#include "play/hud/ObjectiveFlights.h"
#include "ui/screens/UITransitions.h"
#include "ui/sound/SoundManager.h"

static const Registered<GoldenLetterCounter> registered("GoldenLetterCounter");

void GoldenLetterCounter::Describe(Class<GoldenLetterCounter>& c) {
    c.Field("letter", &GoldenLetterCounter::letter);
    c.Field("count", &GoldenLetterCounter::count);
}

// The one that shows makes room for the newest count.
void GoldenLetterCounter::Show() {
    const LevelView* view = LevelView::Current();
    if (!view) return;
    if (GoldenLetterCounter* shown = World::FindFirst<GoldenLetterCounter>()) shown->Host().Destroy();
    if (Object* made = Template::Make("challenges/Counter", view->Host().Parent())) made->SetActive(true);
}

void GoldenLetterCounter::OnStart() { Start(StayAWhile()); }

void GoldenLetterCounter::ShowCount(int used) {
    const int goal = WeeklyChallengeData::Instance()->WordsToForm();
    count->SetText(Text(std::min(used, goal), '/', goal));
}

// The letters fly here from the board, and count as they arrive.
Routine GoldenLetterCounter::StayAWhile() {
    const WeeklyChallengeData* challenge = WeeklyChallengeData::Instance();
    if (!challenge) co_return;
    const int used = challenge->NumOfGoldenTilesUsed();
    auto* flights = World::FindFirst<ObjectiveFlights>();
    letter->SetText(challenge->ShownLetter());
    ShowCount(used - (flights ? flights->SendGoldenLetters(Host().WorldPosition()) : 0));
    UITransitions* slide = Host().GetInChildren<UITransitions>();
    slide->Show();
    co_await Seconds(ObjectiveFlights::secondsOfGoldenFlight);
    ShowCount(used);
    MyTween::ScaleFrom(*this, {1.25f, 1.25f}, 0.5f, {.ease = Ease::easeOutElastic});
    SoundManager::Play(SoundEvent::WordMatchedWithGoldenLetter);
    co_await Seconds(3.2);
    slide->Hide([this] { Host().Destroy(); });
}
