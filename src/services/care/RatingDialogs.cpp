#include "services/care/RatingDialogs.h"

#include "core/tween/MyTween.h"
#include "creatures/Character.h"
#include "services/care/RateGameManager.h"
#include "ui/sound/SoundManager.h"

REGISTER(UILikeTheGameDialog);
REGISTER(UIRateGameDialog);

void UILikeTheGameDialog::Describe(Class<UILikeTheGameDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("redButtonText", &UILikeTheGameDialog::redButtonText);
    c.Handler("OnClickYes", &UILikeTheGameDialog::OnClickYes);
    c.Handler("OnClickCanel", &UILikeTheGameDialog::OnClickCanel);
}

void UILikeTheGameDialog::QueueInit(const std::vector<std::any>& values) {
    const auto* no = values.empty() ? nullptr : std::any_cast<std::string>(&values.front());
    if (no) Init(*no);
    RateGameManager::SetAsked();
}

void UILikeTheGameDialog::OnClickYes() {
    if (IsHiding()) return;
    CloseScreen();
    RateGameManager::Instance()->OnShowRateGameDialogMsg();
}

void UIRateGameDialog::Describe(Class<UIRateGameDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("stars", &UIRateGameDialog::stars);
    c.Field("friends", &UIRateGameDialog::friends);
    c.Handler("OnClickRate", &UIRateGameDialog::OnClickRate);
}

void UIRateGameDialog::AnimationIn() {
    UIScreenBase::AnimationIn();
    for (const Handle<Character>& creature : friends) creature->IdleWith("Dance");
    Start(ShootStars());
}

// Out of the island, from left to right.
Routine UIRateGameDialog::ShootStars() {
    constexpr float between = 0.12f;
    constexpr float notes[] = {1, 1.122f, 1.26f, 1.335f, 1.498f};
    std::vector<Vec2> places;
    for (const Handle<Object>& star : stars) {
        places.push_back(star->Position());
        star->SetActive(false);
    }
    for (std::size_t i = 0; i < stars.size(); ++i) {
        co_await RealSeconds(between);
        const Handle<Object> star = stars[i];
        const Vec2 place = places[i], full = star->Scale();
        star->SetActive(true);
        SoundManager::PlayWithPitch(SoundEvent::GotStarDuringGame, notes[i % std::size(notes)]);
        MyTween::ValueTo(*this, 0, 1, 0.45f,
                         [star, place, full](float way) {
                             star->SetPosition(Lerp(Vec2{0, 250}, place, way));
                             star->SetScale(full * way);
                         },
                         {.ease = Ease::easeOutBack, .useRealTime = true});
    }
}

void UIRateGameDialog::OnClickRate() {
    if (IsHiding()) return;
    CloseScreen();
    RateGameManager::RateGame();
}
