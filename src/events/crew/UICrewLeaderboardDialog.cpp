/*
 * Shows the crew's ship and hands out the chests that are due. ShowData only moves things into
 * place; ShowMsg fetches the state from CrewEventManager, fills texts, crew and chests, and starts
 * bar, countdown and evaluateGifts. That routine collects one waiting chest, and when ShowMsg runs
 * again the next one gets its turn. The manager keeps all lasting state, so ShowMsg can be
 * repeated.
 */
#include "events/crew/UICrewLeaderboardDialog.h"

#include <algorithm>
#include <functional>

#include "core/tween/MyTween.h"
#include "engine/base/Text.h"
#include "events/crew/CrewEventManager.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(UICrewLeaderboardDialog);

using Chest = CrewEventManager::Chest;

void UICrewLeaderboardDialog::Describe(Class<UICrewLeaderboardDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("eventTitleText", &UICrewLeaderboardDialog::eventTitleText);
    c.Field("eventDescriptionText", &UICrewLeaderboardDialog::eventDescriptionText);
    c.Field("timeRemainingText", &UICrewLeaderboardDialog::timeRemainingText);
    c.Field("ship", &UICrewLeaderboardDialog::ship);
    c.Field("profileImage", &UICrewLeaderboardDialog::profileImage);
    c.Field("userName", &UICrewLeaderboardDialog::userName);
    c.Field("scoreText", &UICrewLeaderboardDialog::scoreText);
    c.Field("mybadgesAmountText", &UICrewLeaderboardDialog::mybadgesAmountText);
    c.Field("badgeChest", &UICrewLeaderboardDialog::badgeChest);
    c.Field("leaderboardElements", &UICrewLeaderboardDialog::leaderboardElements);
    c.Field("chests", &UICrewLeaderboardDialog::chests);
    c.Field("eventSlider", &UICrewLeaderboardDialog::eventSlider);
    // Bound by this string, so the name must stay when the method is renamed.
    c.Handler("ShowMsg", &UICrewLeaderboardDialog::ShowMsg);
}

// The ship dips into the waves, then the friends' lifebuoys pop out.
void UICrewLeaderboardDialog::ShowData() {
    MyTween::ValueTo(*this, -90, 0, 0.7f,
                     [this](float height) {
                         ship->SetPosition({0, height});
                     },
                     {.ease = Ease::easeOutBack, .useRealTime = true, .alwaysArrives = true});
    // With four friends they start at 0.2, 0.28, 0.36 and 0.44 s. Each is shrunk to nothing first,
    // or it would stand there in full size until its turn.
    float delay = 0.2f;
    for (const auto& element : leaderboardElements) {
        element->Host().SetScale(0);
        MyTween::ScaleTo(*element, {1, 1}, 0.4f,
                         {.delay = delay, .ease = Ease::easeOutBack, .useRealTime = true, .alwaysArrives = true});
        delay += 0.08f;
    }
}

// Also when the chest that lay over the ship has gone: the next one may be waiting.
void UICrewLeaderboardDialog::ShowMsg() {
    CrewEventManager* crew = CrewEventManager::Instance();
    if (!crew || !crew->Is_active()) return;
    ShowTexts();
    fillLeaderboard();
    PlaceChests();
    ShowChests();
    const int last = crew->Data().milestones.back();
    // Both counts stop at the last milestone, where the bar is full. TakeLastCount also marks the
    // total as seen, so on a repeated call the bar has no old way to run again and no chest hops
    // twice.
    const int before = std::min(crew->TakeLastCount(), last), now = std::min(crew->getTotalLetterScore(), last);
    eventSlider->Init(before, now, last);
    HopChests(before, now);
    CountDown();
    Start(evaluateGifts());
}

void UICrewLeaderboardDialog::ShowTexts() {
    const CrewEventManager& crew = *CrewEventManager::Instance();
    eventTitleText->SetText(StringExtension::ArabicFix(crew.getEventTitle()));
    // ArabicFix comes after Format, so that it works on the whole sentence with the name in it.
    eventDescriptionText->SetText(StringExtension::ArabicFix(
        Format(Localization::Get("crewEvent.screen.description"), {crew.getCollectableName()})));
    mybadgesAmountText->SetText(Text(crew.TotalBadgesWin(), '/', crew.Data().max_badges));
}

void UICrewLeaderboardDialog::fillLeaderboard() {
    CrewEventManager& crew = *CrewEventManager::Instance();
    ShowPhoto();
    const std::string name = Port<SocialPort>::Get().FirstName();
    userName->SetPlainText(StringExtension::ArabicFix(name.empty() ? Localization::Get("leaderboard.me") : name));
    scoreText->SetText(Text(crew.TotalTilesWin()));

    std::vector<CrewEventBot> mates = crew.CurrentBots();
    // Most letters first; friends with equal counts keep the order in which the manager lists
    // them. The list is a copy, so sorting it leaves the manager's own order alone.
    std::ranges::stable_sort(mates, std::greater(), &CrewEventBot::amount_letters);
    // The shorter list decides: surplus friends are not shown, and surplus elements keep what they
    // had.
    for (std::size_t i = 0; i < std::min(mates.size(), leaderboardElements.size()); ++i) {
        leaderboardElements[i]->InitAsBot(mates[i], crew.FaceOf(mates[i].name));
    }
}

// Whoever has no picture is a creature.
void UICrewLeaderboardDialog::ShowPhoto() {
    constexpr float size = 192;  // its corners lie below the wheel's rim
    const SocialPort& social = Port<SocialPort>::Get();
    if (social.UserId().empty()) return;
    // The picture may come after the dialog has gone, so the callback holds a handle that it can
    // test, and not this.
    const Handle<Sprite> picture = profileImage;
    Port<SocialPort>::Get().GetFacebookProfilePicture(social.UserId(), [picture](bool hasCome, const Image& photo) {
        if (!hasCome || !picture) return;
        picture->image = photo;
        picture->size = {size, size};
    });
}

// Above the place of the bar at which each is won.
void UICrewLeaderboardDialog::PlaceChests() {
    constexpr float lengthOfBar = 898, outermost = 408;
    const std::vector<int>& milestones = CrewEventManager::Instance()->Data().milestones;
    const float direction = Localization::Onwards();
    for (std::size_t i = 0; i < chests.size(); ++i) {
        // A chest without a milestone is hidden.
        chests[i]->SetActive(i < milestones.size());
        if (i >= milestones.size()) continue;
        const float share = static_cast<float>(milestones[i]) / static_cast<float>(milestones.back());
        // With milestones 30, 60 and 120 the shares are 0.25, 0.5 and 1, which gives -224.5, 0 and
        // 449; the last is held at 408 so that the chest does not hang over the end. A negative
        // direction mirrors the row.
        const float place = std::clamp((share - 0.5f) * lengthOfBar, -outermost, outermost);
        chests[i]->SetPosition({direction * place, chests[i]->Position().y});
    }
}

void UICrewLeaderboardDialog::ShowChests() {
    CrewEventManager& crew = *CrewEventManager::Instance();
    const std::optional<Chest> waiting = crew.pending_gift();
    const auto show = [&](Object& chest, Chest which) {
        const bool isOpen = crew.IsGiven(which);
        // An empty optional equals no chest, so nothing glows when no gift waits.
        chest.FindChild("glow")->SetActive(waiting == which);
        chest.FindChild("closed")->SetActive(!isOpen);
        chest.FindChild("opened")->SetActive(isOpen);
    };
    // The index becomes the Chest, so the list must follow the enum: bronze, silver, gold. The
    // chest for medals has a field of its own.
    for (std::size_t i = 0; i < chests.size(); ++i) show(*chests[i], static_cast<Chest>(i));
    show(*badgeChest, Chest::Badges);
}

// As the bar passes them.
void UICrewLeaderboardDialog::HopChests(int before, int now) {
    constexpr float height = 60, seconds = 0.5f;
    const std::vector<int>& milestones = CrewEventManager::Instance()->Data().milestones;
    for (std::size_t i = 0; i < std::min(chests.size(), milestones.size()); ++i) {
        // Only milestones passed since the last visit go on. If before equals now none does, which
        // also keeps the division below from dividing by zero.
        if (milestones[i] <= before || milestones[i] > now) continue;
        // From 40 to 100 a milestone at 70 lies at 0.5, so its chest hops when half of the bar's
        // filling time is over.
        const float way = static_cast<float>(milestones[i] - before) / static_cast<float>(now - before);
        const Handle<Object> chest = chests[i]->FindChild("closed");
        MyTween::ValueTo(*this, 0, 1, seconds,
                         [chest](float share) {
                             // A parabola: zero at both ends and the full 60 at share 0.5, so the
                             // chest lands where it stood.
                             chest->SetPosition({0, height * 4 * share * (1 - share)});
                         },
                         {.delay = ElementProgressSlider::pauseBefore + way * ElementProgressSlider::timeToFill,
                          .useRealTime = true,
                          .alwaysArrives = true});
    }
}

// With the last second the ship sails home.
void UICrewLeaderboardDialog::CountDown() {
    // The number is kept from the start. If the next event has begun meanwhile, its time would
    // otherwise go on counting here; a different number gives 0 and the screen closes.
    const long long iteration = CrewEventManager::Instance()->Window().number;
    const auto secondsLeft = [iteration] {
        const CrewEventManager& crew = *CrewEventManager::Instance();
        const bool isTheSame = crew.Is_active() && crew.Window().number == iteration;
        return isTheSame ? crew.Window().SecondsLeftOnTheWall() : 0;
    };
    timeRemainingText->Show(secondsLeft, [this] { CloseScreen(); });
}

// One after the other.
Routine UICrewLeaderboardDialog::evaluateGifts() {
    co_await Seconds(3);
    CrewEventManager& crew = *CrewEventManager::Instance();
    // Asked anew after the wait, since the event may have ended in those three seconds.
    const std::optional<Chest> chest = crew.Is_active() ? crew.pending_gift() : std::nullopt;
    if (!chest) co_return;
    crew.CollectChest(*chest);
    // Now the collected chest shows its open lid and no longer glows.
    ShowChests();
}
