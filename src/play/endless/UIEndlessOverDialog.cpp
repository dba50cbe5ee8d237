/*
 * Shows the round reached and the best one at the end of an endless game, and hands the choice
 * between playing again and leaving to the screen flow.
 */
#include "play/endless/UIEndlessOverDialog.h"

#include "play/endless/EndlessModeManager.h"
#include "player/stats/StatsManager.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"

REGISTER(UIEndlessOverDialog);

void UIEndlessOverDialog::Describe(Class<UIEndlessOverDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("round", &UIEndlessOverDialog::round);
    c.Field("bestRound", &UIEndlessOverDialog::bestRound);
    c.Handler("OnClickReplay", &UIEndlessOverDialog::OnClickReplay);
    c.Handler("OnClickClose", &UIEndlessOverDialog::OnClickClose);
}

void UIEndlessOverDialog::Init() {
    const StatsManager* stats = StatsManager::Find();
    round->SetText(EndlessModeManager::Instance()->RoundText());
    // Without statistics the best round is shown as 0.
    bestRound->SetText(Text(stats ? stats->GetBestScoreForLeaderBoard(EndlessModeManager::ENDLESS_LEADERBOARD_ID) : 0));
}

void UIEndlessOverDialog::Leave(bool playsAgain) {
    // A second tap while the dialog is closing must not leave the mode twice.
    if (IsHiding()) return;
    CloseScreen();
    Port<ScreenFlowPort>::Get().LeaveEndlessMode(playsAgain);
}
