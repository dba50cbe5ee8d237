/*
 * Shows in a level how many golden letters are used of the week's goal. Count restarts the routine
 * of a counter that is already there, or makes one, whose OnStart begins the same routine. The new
 * letters have to be stored before Count is called, because the routine reads the total from
 * WeeklyChallengeData and works back from it.
 */
#include "events/challenges/GoldenLetterCounter.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/base/Text.h"
#include "engine/object/Template.h"
#include "events/challenges/WeeklyChallengeData.h"
#include "play/board/LevelView.h"
#include "play/features/CollectedCounters.h"
#include "play/hud/ObjectiveFlights.h"
#include "ui/screens/UITransitions.h"
#include "ui/sound/SoundManager.h"

REGISTER(GoldenLetterCounter);

void GoldenLetterCounter::Describe(Class<GoldenLetterCounter>& c) {
    c.Field("letter", &GoldenLetterCounter::letter);
    c.Field("count", &GoldenLetterCounter::count);
}

void GoldenLetterCounter::Count() {
    const LevelView* view = LevelView::Current();
    if (!view) return;
    if (GoldenLetterCounter* shown = World::FindFirst<GoldenLetterCounter>()) {
        // Another golden word can come while the last letters still fly. The older routine would
        // then put its lower total on the label.
        shown->StopAll();
        shown->Start(shown->CountLetters());
    } else if (Object* made = Template::Make("challenges/Counter", view->Host().Parent())) {
        made->SetActive(true);
    }
}

void GoldenLetterCounter::OnStart() {
    NotificationCenter::AddListener({this, &GoldenLetterCounter::Leave}, NotificationType::GameStart);
    if (const auto* others = World::FindFirst<CollectedCounters>()) Host().SetWorldPosition(others->NextPlace());
    Host().GetInChildren<UITransitions>()->Show();
    Start(CountLetters());
}

void GoldenLetterCounter::Leave() { Host().Destroy(); }

void GoldenLetterCounter::ShowCount(int used) {
    const int goal = WeeklyChallengeData::Instance()->WordsToForm();
    // The last word can overshoot: 21 letters used of 20 read as 20/20.
    count->SetText(Text(std::min(used, goal), '/', goal));
}

// The letters fly here from the board, and count as they arrive.
Routine GoldenLetterCounter::CountLetters() {
    const WeeklyChallengeData* challenge = WeeklyChallengeData::Instance();
    if (!challenge) co_return;
    const int used = challenge->NumOfGoldenTilesUsed();
    auto* flights = World::FindFirst<ObjectiveFlights>();
    letter->SetText(challenge->ShownLetter());
    // With 7 used and 2 of them in flight the label starts at 5, and goes to 7 after the flight.
    // Without flights it shows 7 at once.
    ShowCount(used - (flights ? flights->SendGoldenLetters(Host().WorldPosition()) : 0));
    co_await Seconds(ObjectiveFlights::secondsOfGoldenFlight);
    ShowCount(used);
    MyTween::ScaleFrom(*this, {1.25f, 1.25f}, 0.5f, {.ease = Ease::easeOutElastic});
    SoundManager::Play(SoundEvent::WordMatchedWithGoldenLetter);
}
