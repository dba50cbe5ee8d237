/*
 * Shows one crew-mate and lets the player give it a medal. InitAsBot keeps a copy of the bot, and
 * UpdateBadgeButton chooses from that copy between the button and a countdown. A click replaces
 * the copy with the one GiveBadge returns, then sends the medal flying.
 */
#include "events/crew/UICrewLeaderboardElement.h"

#include "core/tween/MyTween.h"
#include "engine/base/Text.h"
#include "events/crew/CrewEventManager.h"
#include "ui/sound/SoundManager.h"
#include "ui/text/StringExtension.h"

REGISTER(UICrewLeaderboardElement);

void UICrewLeaderboardElement::Describe(Class<UICrewLeaderboardElement>& c) {
    c.Field("profileImage", &UICrewLeaderboardElement::profileImage);
    c.Field("userName", &UICrewLeaderboardElement::userName);
    c.Field("scoreText", &UICrewLeaderboardElement::scoreText);
    c.Field("badgeButton", &UICrewLeaderboardElement::badgeButton);
    c.Field("resting", &UICrewLeaderboardElement::resting);
    c.Field("badgeCooldownText", &UICrewLeaderboardElement::badgeCooldownText);
    c.Field("medal", &UICrewLeaderboardElement::medal);
    c.Handler("OnClickGiveBadge", &UICrewLeaderboardElement::OnClickGiveBadge);
}

void UICrewLeaderboardElement::InitAsBot(const CrewEventBot& shownBot, const Image& face) {
    bot = shownBot;
    profileImage->image = face;
    userName->SetText(StringExtension::ArabicFix(bot.name));
    scoreText->SetText(Text(bot.amount_letters));
    // Put away by hand, because StopAll may end a flight before FlyMedal hides it.
    medal->SetActive(false);
    StopAll();
    UpdateBadgeButton();
}

void UICrewLeaderboardElement::UpdateBadgeButton() {
    const bool isResting = bot.SecondsToBadge(NowOnTheWall()) > 0;
    badgeButton->SetActive(!isResting);
    resting->SetActive(isResting);
    if (!isResting) return;
    // The time is read from the member at each call, so a replaced bot counts at once. At the end
    // the method calls itself and the button comes back.
    badgeCooldownText->Show([this] { return bot.SecondsToBadge(NowOnTheWall()); }, [this] { UpdateBadgeButton(); });
}

void UICrewLeaderboardElement::OnClickGiveBadge() {
    CrewEventManager* crew = CrewEventManager::Instance();
    if (!crew->Is_active()) return;
    // The returned bot carries its new waiting time; with the old copy the button would stay.
    bot = crew->GiveBadge(bot.id);
    StopAll();
    UpdateBadgeButton();
    Start(FlyMedal());
}

// From the button to the friend, who is glad of it.
Routine UICrewLeaderboardElement::FlyMedal() {
    constexpr float travel = 0.5f, joy = 0.6f;
    const Vec2 from = badgeButton->Position(), to = Host().ToLocal(profileImage->Host().WorldPosition());
    medal->SetActive(true);
    MyTween::ValueTo(*this, 0, 1, travel,
                     [this, from, to](float way) { medal->SetPosition(Eased(Ease::easeInOutQuad, from, to, way)); },
                     {.useRealTime = true});
    // Real time, like the tween, so that both end together even when the game's clock stands
    // still.
    co_await RealSeconds(travel);
    medal->SetActive(false);
    SoundManager::Play(SoundEvent::Animation_Happy);
    MyTween::ValueTo(*this, 1.25f, 1, joy, [this](float size) { profileImage->Host().SetScale(size); },
                     {.ease = Ease::easeOutBack, .useRealTime = true});
}
