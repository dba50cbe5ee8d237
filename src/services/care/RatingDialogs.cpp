/*
 * Runs the two rating screens. The first marks the question as answered whichever button is
 * pressed and, on yes, has RateGameManager open the second. That one greets with dancing creatures
 * and flying stars, and its button closes it and leads to the store through RateGame.
 */
#include "services/care/RatingDialogs.h"

#include "core/tween/MyTween.h"
#include "creatures/Character.h"
#include "services/care/RateGameManager.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/Localization.h"

REGISTER(UILikeTheGameDialog);
REGISTER(UIRateGameDialog);

void UILikeTheGameDialog::Describe(Class<UILikeTheGameDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("redButtonText", &UILikeTheGameDialog::redButtonText);
    c.Handler("OnClickYes", &UILikeTheGameDialog::OnClickYes);
    c.Handler("OnClickCanel", &UILikeTheGameDialog::OnClickCanel);
}

// The queue hands over a text key, not the text. An empty list or a first value of another type
// leaves the button as it is.
void UILikeTheGameDialog::QueueInit(const std::vector<std::any>& values) {
    const auto* no = values.empty() ? nullptr : std::any_cast<std::string>(&values.front());
    if (no) Init(Localization::Get(*no, true));  // it may have waited through a change of language
}

void UILikeTheGameDialog::OnClickYes() {
    // While the screen is on its way out a second tap does nothing, so the next dialog is not
    // opened twice.
    if (IsHiding()) return;
    RateGameManager::SetAnswered();
    CloseScreen();
    RateGameManager::Instance()->OnShowRateGameDialogMsg();
}

void UILikeTheGameDialog::OnClickCanel() {
    RateGameManager::SetAnswered();
    CloseScreen();
}

void UIRateGameDialog::Describe(Class<UIRateGameDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("stars", &UIRateGameDialog::stars);
    c.Field("friends", &UIRateGameDialog::friends);
    c.Handler("OnClickRate", &UIRateGameDialog::OnClickRate);
}

// The base starts its own entrance first; the dance and the stars then run beside it.
void UIRateGameDialog::AnimationIn() {
    UIScreenBase::AnimationIn();
    for (const Handle<Character>& creature : friends) creature->IdleWith("Dance");
    Start(ShootStars());
}

// Out of the island, from left to right.
Routine UIRateGameDialog::ShootStars() {
    constexpr float between = 0.12f;
    constexpr float notes[] = {1, 1.122f, 1.26f, 1.335f, 1.498f};
    float delay = 0;
    for (const Handle<Object>& star : stars) {
        const Vec2 place = star->Position(), full = star->Scale();
        star->SetScale(0);
        // Raised before use, so the first star starts after 0.12 seconds, the second after 0.24,
        // and so on. Each flies for 0.45 seconds, so several are in the air at once.
        delay += between;
        // Star, place and size are captured as copies, because the tween outlives this loop.
        // easeOutBack runs a little past 1 before it settles, so a star grows beyond its full size
        // for a moment.
        MyTween::ValueTo(*this, 0, 1, 0.45f,
                         [star, place, full](float way) {
                             star->SetPosition(Lerp(Vec2{0, 250}, place, way));
                             star->SetScale(full * way);
                         },
                         {.delay = delay, .ease = Ease::easeOutBack, .useRealTime = true, .alwaysArrives = true});
    }
    // The same interval as for the stars, also in real time, so each of the five notes falls on
    // the start of a star, with rising pitch.
    for (const float note : notes) {
        co_await RealSeconds(between);
        SoundManager::PlayWithPitch(SoundEvent::GotStarDuringGame, note);
    }
}

void UIRateGameDialog::OnClickRate() {
    if (IsHiding()) return;
    CloseScreen();
    RateGameManager::RateGame();
}
