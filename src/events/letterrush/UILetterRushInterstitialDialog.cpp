/*
 * Invites the player to the letter rush and shows how things stand there. IsDue decides whether an
 * invitation is called for and records it in the preferences, under keys of the running period.
 * ShowData fills the screen from the LetterRushManager: the letters gathered while a seat is still
 * to be won, the chests of the current league afterwards. Show notes whether and when the map
 * button opened the screen, and CloseScreen reports the time spent from that.
 */
#include "events/letterrush/UILetterRushInterstitialDialog.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/prefs/PeriodKey.h"
#include "engine/storage/Preferences.h"
#include "engine/time/Clock.h"
#include "events/letterrush/LetterRushManager.h"
#include "play/lessons/TutorialManager.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(UILetterRushInterstitialDialog);

namespace {

constexpr PeriodKey wasInvited("HasAlreadySeenLetterRushEngagementInterstitial{P}");
constexpr PeriodKey nextInvitation("{P}NextShowInterstitialIndex");
constexpr PeriodKey hourOfFirstInvitation("{P}FirstInterstitialHour");  // since 1970

// Hours are cut off, not rounded: 10:59 and 11:00 count as one hour apart.
int HoursSince1970() { return static_cast<int>(NowUtc().time_since_epoch() / std::chrono::hours(1)); }

}  // namespace

void UILetterRushInterstitialDialog::Describe(Class<UILetterRushInterstitialDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("titleText", &UILetterRushInterstitialDialog::titleText);
    c.Field("descriptionText", &UILetterRushInterstitialDialog::descriptionText);
    c.Field("timeLeft", &UILetterRushInterstitialDialog::timeLeft);
    c.Field("leaguesGlows", &UILetterRushInterstitialDialog::leaguesGlows);
    c.Field("steps", &UILetterRushInterstitialDialog::steps);
    c.Field("hero", &UILetterRushInterstitialDialog::hero);
    c.Field("cup", &UILetterRushInterstitialDialog::cup);
    c.Field("gathering", &UILetterRushInterstitialDialog::gathering);
    c.Field("progress", &UILetterRushInterstitialDialog::progress);
    c.Field("chests", &UILetterRushInterstitialDialog::chests);
    c.Field("contents", &UILetterRushInterstitialDialog::contents);
    c.Field("placement", &UILetterRushInterstitialDialog::placement);
}

// Once a period, and again after certain hours. Several that have passed count as one.
bool UILetterRushInterstitialDialog::IsDue() {
    constexpr int firstLevel = 5;
    const LetterRushManager* rush = LetterRushManager::Find();
    if (!rush || !rush->IsEnabled() || StatsManager::NumOfLevelsCompleted() < firstLevel) return false;
    const std::string period = rush->Data().Id();
    const std::vector<int>& marks = rush->Data().WhenToShowInterstitial;
    const bool isFirst = wasInvited.Read(period) == 0;
    int next = nextInvitation.Read(period), passed = -1;
    const int hours = isFirst ? 0 : HoursSince1970() - hourOfFirstInvitation.Read(period);
    // With marks at 24, 48 and 72, a look 50 hours after the first invitation passes two: passed
    // becomes 48, next becomes 2, and one invitation follows. An hour equal to its mark isn't
    // enough yet. On a tutorial level no mark is passed, so they wait for a later look.
    while (next < std::ssize(marks) && !TutorialManager::IsLevelWithTutorial() &&
           hours > marks[static_cast<std::size_t>(next)]) {
        passed = marks[static_cast<std::size_t>(next++)];
    }
    if (!isFirst && passed < 0) return false;
    {
        // Written together: the flag without its hour would leave later looks with no start to
        // count from.
        const Preferences::Transaction together;
        wasInvited.Write(period, 1);
        nextInvitation.Write(period, next);
        if (isFirst) hourOfFirstInvitation.Write(period, HoursSince1970());
    }
    // Reckoned from the mark and not from the clock: after mark 48 of a week, 432000 seconds. With
    // passed still at -1, as on a first invitation, it is the whole duration.
    const auto left = std::chrono::seconds(rush->Data().duration) - std::chrono::hours(std::max(0, passed));
    Analytics::Get().SendEvent("lte_interstitial", {{"lte_name", std::string("letter rush")},
                                                    {"lte_time_period", static_cast<int>(left.count())}});
    return true;
}

void UILetterRushInterstitialDialog::Show(bool fromMapButton) {
    // Without a connection the visit doesn't count as one from the button, and CloseScreen sends
    // no event for it.
    isShowingFromMapButton = fromMapButton && ConnectivityPollManager::HasInternet();
    timeOpened = Clock::RealNow();
}

void UILetterRushInterstitialDialog::ShowData() {
    LetterRushManager* rush = LetterRushManager::Instance();
    if (!rush) return;
    timeLeft->Show([] { return LetterRushManager::Instance()->SecondsLeft(); });
    const bool isGathering = rush->IsInEngagementPhase();
    const int needed = rush->Data().NumLettersForEngagement;
    titleText->SetText(Localization::Get(
        isGathering ? "letterRushEngagementInterstitial.title" : "letterRushLeaguesInterstitial.title", true));
    descriptionText->SetText(StringExtension::ArabicFix(
        isGathering ? Format(Localization::Get("letterRushEngagementInterstitial.text"), {Text(needed)})
                    : Localization::Get("letterRushLeaguesInterstitial.text")));
    gathering->SetActive(isGathering);
    progress->Init(rush->EngagementPhaseProgress(), rush->EngagementPhaseProgress(), needed);
    chests->SetActive(!isGathering);
    ShowChests();

    // The league's number is the index into both lists. Steps needs an entry for each league,
    // since it is read without a look at its size.
    const auto league = static_cast<std::size_t>(rush->Seat().CurrentLeague());
    for (std::size_t i = 0; i < leaguesGlows.size(); ++i) leaguesGlows[i]->SetActive(i == league);
    hero->SetParent(steps[league].Get());
    hero->SetPosition({});
    // In the diamond league the hero already stands on the cup's step.
    cup->SetActive(rush->Seat().CurrentLeague() != LetterRushLeague::diamond);
}

// The last chest is for several places; numbers, too, are read from the right.
void UILetterRushInterstitialDialog::ShowChests() {
    const LetterRushLeague league = LetterRushManager::Instance()->Seat().CurrentLeague();
    const int last = LetterRushManager::Instance()->Data().MaxRankForPlacement;
    // Places count from 1, bubbles from 0. Bubbles beyond the last place with a chest are hidden.
    for (int place = 1; place <= std::ssize(contents); ++place) {
        ChestContentsBubble& bubble = *contents[static_cast<std::size_t>(place - 1)];
        bubble.Host().SetActive(place <= last);
        bubble.SetChestData({LetterRushData::GetChestForLeague(league, place)});
    }
    const int first = static_cast<int>(std::ssize(contents));
    // With four bubbles and chests down to place 10 this gives "4–10", or "10–4" where reading
    // starts from the right; with chests down to place 4 just "4".
    placement->SetText(last <= first                       ? Text(first)
                       : Localization::ReadsFromTheRight() ? Text(last, "–", first)
                                                           : Text(first, "–", last));
}

void UILetterRushInterstitialDialog::CloseScreen() {
    // A second call while the screen is hiding would otherwise post the notification again.
    if (IsHiding()) return;
    // Taking the flag back keeps a later opening without the button from being reported.
    if (std::exchange(isShowingFromMapButton, false)) {
        Analytics::Get().SendEvent("lte_check",
                                   {{"lte_clicked", std::string("letter rush interstitial")},
                                    {"time_spent", static_cast<int>(std::lround(Clock::RealNow() - timeOpened))}});
    }
    UIScreenBase::CloseScreen();
    NotificationCenter::Post(NotificationType::ClosedLetterRushInterstitial);
}
