/*
 * Shows a column of counters for what the level collects and keeps it in step through
 * notifications. Count does the main work: it takes the amounts from the last play or else from
 * the running level, fills the places from the first on and lets those glow whose amount has
 * changed. The amounts displayed last are kept in shown, which is how a change is noticed. The
 * lists of places, signs, amounts and glows belong together by index.
 */
#include "play/features/CollectedCounters.h"

#include <algorithm>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/tween/MyTween.h"
#include "engine/base/Text.h"
#include "engine/object/World.h"
#include "play/board/LevelView.h"
#include "play/crowd/InGameCharacterController.h"
#include "play/launch/LevelLauncher.h"
#include "ui/effects/FXUtils.h"
#include "ui/sound/SoundManager.h"

REGISTER(CollectedCounters);

void CollectedCounters::Describe(Class<CollectedCounters>& c) {
    c.Field("places", &CollectedCounters::places);
    c.Field("signs", &CollectedCounters::signs);
    c.Field("amounts", &CollectedCounters::amounts);
    c.Field("glows", &CollectedCounters::glows);
}

void CollectedCounters::OnCreate() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &CollectedCounters::Begin}, GameStart);
    NotificationCenter::AddListener({this, &CollectedCounters::Count}, WordMatched);
    NotificationCenter::AddListener({this, &CollectedCounters::OnGlow}, GlowCrewEvent);
    NotificationCenter::AddListener({this, &CollectedCounters::OnCrewLetterBroke}, CrewLetterBroke);
    NotificationCenter::AddListener({this, &CollectedCounters::Count}, GameWon);
    NotificationCenter::AddListener({this, &CollectedCounters::Clear}, GameLost);  // nothing of it is kept
    Clear();
}

void CollectedCounters::Clear() {
    // From zero, the next Count lets every amount glow that isn't 0.
    shown.assign(places.size(), 0);
    for (const Handle<Object>& place : places) place->SetActive(false);
}

void CollectedCounters::Begin() {
    Clear();
    StopAll();
    Count();
    // Has to follow Count, for it asks whether a place is active.
    KeepCrowdClear();
}

// Friends choose their places after this.
void CollectedCounters::KeepCrowdClear() const {
    auto* crowd = World::FindFirst<InGameCharacterController>();
    if (!crowd) return;
    constexpr float room = 200;  // half a counter and half a friend
    const float edge = crowd->Host().ToLocal(Host().WorldPosition()).x + room;
    const bool isShown = std::ranges::any_of(places, [](const auto& place) { return place->IsActive(); });
    // With the edge at -200 and a half width of 500 this gives 300. Without a counter the crowd
    // gets the whole width back.
    crowd->takenAtLeft = isShown ? std::max(0.0f, edge + crowd->halfWidth) : 0;
}

void CollectedCounters::Count() {
    const LevelView* view = LevelView::Current();
    const LevelLauncher* launcher = LevelLauncher::Find();
    if (!launcher || !view || !view->Level() || view->Level()->start.isEndless) return;
    const std::optional<PlayedLevel> play =
        launcher->LastPlay() ? launcher->LastPlay() : launcher->SummarizeRunningLevel();
    // If there is more collected than there are places, the rest isn't shown.
    const std::size_t count = std::min(play->collected.size(), places.size());
    for (std::size_t i = 0; i < count; ++i) {
        const Collected& collected = play->collected[i];
        places[i]->SetActive(true);
        constexpr float sizeOfSign = 94;
        signs[i]->ShowWithin(collected.sign, sizeOfSign);
        amounts[i]->SetText(Text(collected.amount));
        if (std::exchange(shown[i], collected.amount) != collected.amount) Glow(i);
    }
    // A loop of its own, because PlaceOf looks at how many are active: set in the first loop, the
    // upper ones would miss the shift when the last one joins.
    for (std::size_t i = 0; i < count; ++i) places[i]->SetPosition(PlaceOf(i));
}

// Places fill from index 0 on, so the number shown is also the index of the next free one.
Vec2 CollectedCounters::NextPlace() const { return Host().ToWorld(PlaceOf(NumberShown())); }

std::size_t CollectedCounters::NumberShown() const {
    return static_cast<std::size_t>(std::ranges::count_if(places, [](const auto& place) { return place->IsActive(); }));
}

// One stands beside the pause button. With all of them the column begins lower: golden letters come on top of it, and
// still keep below the power-ups.
Vec2 CollectedCounters::PlaceOf(std::size_t number) const {
    constexpr float distance = 80, lowest = -31;
    // With four places in all, the third stands at 160 while three show, and at 129 once all four
    // do.
    return {0, distance * static_cast<float>(number) + (NumberShown() == places.size() ? lowest : 0)};
}

// Something flies here first.
Routine CollectedCounters::CountSoon() {
    co_await Seconds(0.5);
    SoundManager::Play(SoundEvent::GoldenLetterSlammedOnBoard);
    Count();
}

// Its light flies here.
void CollectedCounters::OnCrewLetterBroke(const Notification& note) {
    FXUtils* effects = FXUtils::Find();
    if (!effects) return;
    effects->SpawnParticles(note.Get<Vec2>(), Host().WorldPosition(), LevelView::CurrentLevel()->start.crewColors[0]);
}

void CollectedCounters::Glow(std::size_t place) {
    // The light falls from 1 to 0, so the counter starts at 1.3 times its size and shrinks back.
    // The index is captured by value, since the tween outlives this call.
    MyTween::ValueTo(*this, 1, 0, 0.8f,
                     [this, place](float light) {
                         places[place]->SetScale(1 + 0.3f * light);
                         glows[place]->color.a = light;
                     },
                     {.ease = Ease::easeOutCubic});
}
