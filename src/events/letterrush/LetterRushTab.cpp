/*
 * Keeps the pill on the league's tab current. Enabling the component starts a loop that asks
 * TextOnTab for a text every 0.7 seconds: letters against the goal until there is a seat, the time
 * left after that. An empty text hides the pill.
 */
#include "events/letterrush/LetterRushTab.h"

#include "events/letterrush/LetterRushManager.h"
#include "map/menu/NewInfoBar.h"
#include "ui/widgets/Countdown.h"

REGISTER(LetterRushTab);

namespace {

std::string TextOnTab() {
    const LetterRushManager* rush = LetterRushManager::Find();
    if (!rush || !rush->IsEnabled() || !NewInfoBar::KnowsLeaderboard()) return {};
    if (rush->IsInEngagementPhase()) {
        return Text(rush->EngagementPhaseProgress(), "/", rush->Data().NumLettersForEngagement);
    }
    return UIUtils::FormatTimer(rush->SecondsLeft());
}

}  // namespace

void LetterRushTab::Describe(Class<LetterRushTab>& c) { c.Field("pill", &LetterRushTab::pill); }

void LetterRushTab::OnEnable() {
    // Ends the loop of an earlier enabling.
    StopAll();
    Start(KeepUpToDate());
}

Routine LetterRushTab::KeepUpToDate() {
    while (true) {
        const std::string text = TextOnTab();
        pill->Host().SetActive(!text.empty());
        if (!text.empty()) pill->SetText(text);
        co_await RealSeconds(0.7);
    }
}
