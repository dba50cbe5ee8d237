/*
 * Lets the rival speak in a bubble, either through the numbered steps of the tutorial or with one
 * sentence about a new board. Both share stepNumber, Say and NextStep: an announcement poses as
 * the last step, so that the next one ends it. Hide, called at a game's start or loss and after
 * the last step, stops the pending routines and sets everything back to silence.
 */
#include "play/endless/EndlessModeTutorial.h"

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/tween/MyTween.h"
#include "engine/base/Random.h"
#include "play/endless/EndlessBridge.h"
#include "play/endless/EndlessModeManager.h"

REGISTER(EndlessModeTutorial);

namespace {

Handle<EndlessModeTutorial> shownTutorial;

constexpr const char* seenKey = "HasAlreadySeenEndlessModeTutorial";
constexpr int stepAboutLives = 4;
constexpr float offScreen = -900;

}  // namespace

EndlessModeTutorial* EndlessModeTutorial::Current() { return shownTutorial.Get(); }

void EndlessModeTutorial::Describe(Class<EndlessModeTutorial>& c) {
    c.Field("content", &EndlessModeTutorial::content);
    c.Field("phoenixGodSprite", &EndlessModeTutorial::phoenixGodSprite);
    c.Field("bubble", &EndlessModeTutorial::bubble);
    c.Field("hand", &EndlessModeTutorial::hand);
    c.Handler("OnContinue", &EndlessModeTutorial::OnContinue);
}

void EndlessModeTutorial::OnCreate() {
    shownTutorial = this;
    content->SetActive(false);
    NotificationCenter::AddListener({this, &EndlessModeTutorial::OnGameStart}, NotificationType::GameStart);
    NotificationCenter::AddListener({this, &EndlessModeTutorial::Hide}, NotificationType::GameLost);
}

// An announcement stays while its new board begins.
void EndlessModeTutorial::OnGameStart() {
    if (EndlessModeManager::HasNewBoard()) return;
    Hide();
    if (!EndlessModeManager::IsPlayingEndlessMode() || QXPrefs::GetInt(seenKey) == 1) return;
    Start(BeginSoon());
}

Routine EndlessModeTutorial::BeginSoon() {
    co_await Seconds(4);
    NextStep();
}

// The first touch shows all of a sentence at once.
void EndlessModeTutorial::OnContinue() {
    if (!IsInTutorial()) return;
    bubble->IsWriting() ? bubble->FinishWriting() : NextStep();
}

void EndlessModeTutorial::NextStep() {
    // From 0 the first call says text 1. After text 6 the number becomes 7, and the talk ends
    // below.
    if (++stepNumber <= NUM_OF_TUTORIAL_STEPS) return Say(Text("endlessMode.tutorial.text", stepNumber));
    // Written only at the end, so a tutorial that is broken off starts again with the next game.
    QXPrefs::SetInt(seenKey, 1);
    QXPrefs::Save();
    Hide();
}

void EndlessModeTutorial::ShowRandomPhoenixForNextLevel() {
    constexpr int announcements = 11;
    // The next NextStep goes past the end and hides it, whether a touch or LeaveSoon calls it. A
    // touch that comes first also stops LeaveSoon through Hide.
    stepNumber = NUM_OF_TUTORIAL_STEPS;
    Say(Text("endlessMode.changeLevel", 1 + Random::Below(announcements)));
    Start(LeaveSoon());
}

Routine EndlessModeTutorial::LeaveSoon() {
    co_await Seconds(6);
    NextStep();
}

void EndlessModeTutorial::Hide() {
    // Without this a waiting BeginSoon or LeaveSoon would still call NextStep after the figure has
    // gone.
    StopAll();
    stepNumber = 0;
    content->SetActive(false);
}

// They lie at the lower edge, which is further down on a tall phone.
void EndlessModeTutorial::PutHandOverLives() const {
    constexpr Vec2 above{10, 170};
    const EndlessBridge* bridge = EndlessBridge::Current();
    // The bridge answers in world coordinates, so they are brought into the space of the hand's
    // parent before the offset is added.
    if (bridge) hand->SetPosition(hand->Parent()->ToLocal(bridge->PlaceOfLife(1)) + above);
}

void EndlessModeTutorial::Say(const std::string& textKey) {
    if (!content->IsActive()) {
        // Home is read from where the figure stands, so the slide has to arrive, or the next one
        // would end in the wrong place. Later sentences find the content active and skip the
        // slide.
        const Vec2 home = phoenixGodSprite->Position();
        content->SetActive(true);
        MyTween::ValueTo(*this, offScreen, home.x, 0.25f,
                         [this, home](float x) {
                             phoenixGodSprite->SetPosition({x, home.y});
                         },
                         {.ease = Ease::easeOutCubic, .alwaysArrives = true});
    }
    const bool isAboutLives = stepNumber == stepAboutLives;
    if (isAboutLives) PutHandOverLives();
    hand->SetActive(isAboutLives);
    // Ends the previous sentence, so that two routines don't write into the same bubble.
    Stop(speech);
    speech = Start(bubble->Say(textKey, true));
}
