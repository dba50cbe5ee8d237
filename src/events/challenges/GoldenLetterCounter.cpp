#include "events/challenges/GoldenLetterCounter.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/object/Template.h"
#include "events/challenges/WeeklyChallengeData.h"
#include "play/board/LevelView.h"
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

Routine GoldenLetterCounter::StayAWhile() {
    const WeeklyChallengeData* challenge = WeeklyChallengeData::Instance();
    if (!challenge) co_return;
    const int goal = challenge->WordsToForm();
    letter->SetText(challenge->ShownLetter());
    count->SetText(Text(std::min(challenge->NumOfGoldenTilesUsed(), goal), '/', goal));
    UITransitions* slide = Host().Get<UITransitions>();
    slide->Show();
    co_await Seconds(0.5);
    SoundManager::Play(SoundEvent::WordMatchedWithGoldenLetter);
    co_await Seconds(4.5);
    slide->Hide([this] { Host().Destroy(); });
}
