/*
 * Fills the two pads of the board from DailyChallengeManager and WeeklyChallengeData, which hold
 * the state of the challenges. ShowData fills the pads and then listens for a new day. That
 * message and the end of the weekly countdown both lead back to ShowChallenges, which sets the
 * whole board anew. Daily and weekly data differ in how they are gathered, but both pass through
 * Fill. CloseScreen ends the listening and reports how long the board was open.
 */
#include "events/challenges/UIChallengesDialog.h"

#include <algorithm>
#include <cmath>

#include "core/messages/NotificationCenter.h"
#include "creatures/Character.h"
#include "engine/base/Text.h"
#include "engine/time/Clock.h"
#include "events/challenges/DailyChallengeManager.h"
#include "events/challenges/WeeklyChallengeData.h"
#include "play/hud/ObjectiveText.h"
#include "ports/AnalyticsPort.h"
#include "ui/text/CountedText.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(UIChallengeItem);
REGISTER(UIChallengesDialog);

namespace {

// The letters of a task, or the length of its words. A whole word stands in the sentence.
std::string OnTheTile(const LevelObjective& objective) {
    // The empty string makes Fill hide the tile.
    if (objective.type == LevelObjectiveType::FindSpecificWord) return {};
    if (objective.type == LevelObjectiveType::NumOfXLetterWords) return Text(objective.wordLength, '+');
    const std::string letters = ShownLetters(objective.text);
    return Localization::ReadsFromTheRight() ? StringExtension::Reverse(letters) : letters;
}

}  // namespace

// ---- a pad

void UIChallengeItem::Describe(Class<UIChallengeItem>& c) {
    c.Field("progressSlider", &UIChallengeItem::progressSlider);
    c.Field("tile", &UIChallengeItem::tile);
    c.Field("letter", &UIChallengeItem::letter);
    c.Field("objectiveText", &UIChallengeItem::objectiveText);
    c.Field("timerText", &UIChallengeItem::timerText);
    c.Field("chestClosed", &UIChallengeItem::chestClosed);
    c.Field("chestOpened", &UIChallengeItem::chestOpened);
    c.Field("prizes", &UIChallengeItem::prizes);
    c.Handler("OnClickChest", &UIChallengeItem::OnClickChest);
}

void UIChallengeItem::InitAsDaily() {
    const DailyChallengeManager& daily = *DailyChallengeManager::Instance();
    const LevelObjective& objective = daily.getDailyObjective();
    Fill(OnTheTile(objective), GetObjectiveText(objective), daily.getDailyChallengeProgress(), objective.targetValue,
         daily.isRewardCollected());
    // The countdown gets a function to ask, not a fixed end, so it can go on into the next day. It
    // needs no callback at midnight, since DailyChallengeTimeUp refreshes the pad.
    timerText->Show([] { return DailyChallengeManager::Instance()->getRemainingSeconds(); });
}

void UIChallengeItem::InitAsWeekly(std::function<void()> whenOver) {
    const WeeklyChallengeData& weekly = *WeeklyChallengeData::Instance();
    const int goal = weekly.WordsToForm();
    const std::string sentence =
        Format(CountedText("weeklyChallenge.dialog.goal", goal), {Text(goal), weekly.ShownLetter()});
    // One word can hold several golden letters and pass the goal, so the progress is cut to it.
    Fill(weekly.ShownLetter(), StringExtension::ArabicFix(sentence), std::min(weekly.NumOfGoldenTilesUsed(), goal),
         goal, weekly.HasAlreadyWonWeeklyChallenge());
    // The week ends at a fixed moment, and no message announces it. The callback is what brings
    // the next letter, or hides the pad.
    timerText->ShowUntil(NowUtc() + std::chrono::seconds(weekly.SecondsLeft()), std::move(whenOver));
    Analytics::Get().SendEvent("View Weekly Challenge dialog", {{"letter", std::string(1, weekly.Letter())}});
}

void UIChallengeItem::Fill(const std::string& letters, const std::string& sentence, int progress, int target,
                           bool isWon) {
    tile->SetActive(!letters.empty());
    letter->SetText(letters);
    objectiveText->SetText(sentence);
    // A won pad is full whatever the progress says. If the daily task was won with 3 words and a
    // change of language brings one with target 5, the slider still shows 5 of 5.
    progressSlider->Init(isWon ? target : progress, target, isWon, true);
    chestClosed->SetActive(!isWon);
    chestOpened->SetActive(isWon);
}

void UIChallengeItem::OnClickChest() {
    // Once the week is won the closed chest is hidden, and clicks no longer toggle the list of
    // possible prizes.
    if (chestClosed->IsActive()) prizes->Toggle(WeeklyChallengeData::Instance()->Loot());
}

// ---- the board

void UIChallengesDialog::Describe(Class<UIChallengesDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("dailyChallenge", &UIChallengesDialog::dailyChallenge);
    c.Field("weeklyChallenge", &UIChallengesDialog::weeklyChallenge);
    c.Field("creatureOfTheWeek", &UIChallengesDialog::creatureOfTheWeek);
    c.Field("withoutWeekly", &UIChallengesDialog::withoutWeekly);
    c.Field("answer", &UIChallengesDialog::answer);
}

void UIChallengesDialog::ShowData() {
    // ShowChallenges and the pads use both instances without asking, so they have to be there
    // before anything is filled.
    if (!WeeklyChallengeData::Instance() || !DailyChallengeManager::Instance()) return;
    timeOpened = Clock::Now();
    ShowChallenges();
    // ShowData may run again on the same screen. Removing the old listener first keeps
    // ShowChallenges from being called twice for one message.
    NotificationCenter::RemoveReceiver(this);
    NotificationCenter::AddListener({this, &UIChallengesDialog::ShowChallenges},
                                    NotificationType::DailyChallengeTimeUp);
}

// Also when a day or a week begins meanwhile.
void UIChallengesDialog::ShowChallenges() {
    const WeeklyChallengeData* weekly = WeeklyChallengeData::Instance();
    dailyChallenge->InitAsDaily();
    answer->key = DailyChallengeManager::Instance()->isRewardCollected() ? "button.continue" : "challenges.accept";
    answer->OnLocalize();
    const bool hasLetter = weekly->IsWeeklyChallengeStillRunning();
    // QueueInit later reads this flag to learn whether a weekly challenge is on show.
    weeklyChallenge->Host().SetActive(hasLetter);
    creatureOfTheWeek->Host().SetActive(hasLetter);
    withoutWeekly->SetActive(!hasLetter);
    if (hasLetter) {
        creatureOfTheWeek->SetLetter(weekly->ShownLetter());
        weeklyChallenge->InitAsWeekly([this] { ShowChallenges(); });
    }
}

// It came by itself.
void UIChallengesDialog::QueueInit(const std::vector<std::any>&) {
    // Relies on ShowChallenges having set the pad for the current week. Without a letter of the
    // week there is no weekly event to report.
    if (!weeklyChallenge->Host().IsActiveSelf()) return;
    Analytics::Get().SendEvent("lte_interstitial", {{"lte_name", "weekly challenge"}});
}

void UIChallengesDialog::CloseScreen() {
    // Otherwise a new day would still refresh a board that has been closed.
    NotificationCenter::RemoveReceiver(this);
    Analytics::Get().SendEvent("lte_check", {{"lte_clicked", "weekly challenge"},
                                             {"time_spent", static_cast<int>(std::lround(Clock::Now() - timeOpened))}});
    UIScreenBase::CloseScreen();
}
