/*
 * Two components that poll the LetterRushManager every 0.7 seconds, each from a loop started on
 * enabling. LetterRushTime writes the time left into its label; LetterRushTab writes what
 * TextOnTab gives into its pill. The first loop ends when there is no manager, the second goes on
 * and hides the pill meanwhile.
 */
#include "events/letterrush/LetterRushTime.h"

#include "events/letterrush/LetterRushManager.h"
#include "map/menu/NewInfoBar.h"
#include "ui/utils/Timers.h"

static const Registered<LetterRushTime> registered("LetterRushTime");
static const Registered<LetterRushTab> registeredTab("LetterRushTab");

namespace {

constexpr double secondsBetweenLooks = 0.7;

std::string TextOnTab() {
    const LetterRushManager* rush = LetterRushManager::Find();
    if (!rush || !rush->IsEnabled() || !NewInfoBar::KnowsLeaderboard()) return {};
    if (rush->IsInEngagementPhase()) {
        // With 12 letters of 50 this reads "12/50".
        return Text(rush->EngagementPhaseProgress(), "/", rush->Data().NumLettersForEngagement);
    }
    return UIUtils::FormatTimer(static_cast<double>(rush->SecondsLeft()), "letterRush.days", "letterRush.day", true);
}

}  // namespace

void LetterRushTime::Describe(Class<LetterRushTime>& c) {
    c.Field("label", &LetterRushTime::label);
    c.Field("texts", &LetterRushTime::texts);
}

void LetterRushTime::OnEnable() {
    StopAll();
    Start(CountDown());
}

Routine LetterRushTime::CountDown() {
    // Looks the manager up anew after each wait, so no pointer is kept across it. Once it is gone
    // the label stays as it is until the next enabling.
    while (const LetterRushManager* rush = LetterRushManager::Find()) {
        label->SetText(UIUtils::FormatTimer(texts + ".endsin", static_cast<double>(rush->SecondsLeft()),
                                            texts + ".days", texts + ".day"));
        co_await RealSeconds(secondsBetweenLooks);
    }
}

void LetterRushTab::Describe(Class<LetterRushTab>& c) { c.Field("pill", &LetterRushTab::pill); }

void LetterRushTab::OnEnable() {
    StopAll();
    Start(KeepUpToDate());
}

Routine LetterRushTab::KeepUpToDate() {
    while (true) {
        const std::string text = TextOnTab();
        pill->Host().SetActive(!text.empty());
        if (!text.empty()) pill->SetText(text);
        co_await RealSeconds(secondsBetweenLooks);
    }
}
