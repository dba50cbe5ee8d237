/*
 * Announces a running period of free hearts with a dialog that closes itself when its countdown
 * ends. OfferFreeHearts() queues the step unless this period is already marked as shown, and
 * ShowFreeHearts() checks again when its turn comes.
 */
#include "events/gifts/FreeHeartsDialog.h"

#include "core/prefs/PeriodKey.h"
#include "play/features/WindowsManager.h"
#include "play/launch/LevelLauncher.h"
#include "player/inventory/FreeHeartsData.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

REGISTER(FreeHeartsDialog);

namespace {

constexpr PeriodKey wasShown("HasAlreadySeenFreeHeartsDialog{P}");

// Whoever plays already has seen it beside his hearts.
bool ShowFreeHearts() {
    const LevelLauncher* launcher = LevelLauncher::Find();
    const bool isNews = FreeHeartsData::IsRunning() && !(launcher && launcher->LastPlay());
    // The mark is written only after the dialog has opened; otherwise the period can be offered
    // again.
    if (!isNews || !GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_FreeHeartsDialog)) return false;
    wasShown.Write(FreeHeartsData::Id(), 1);
    return true;
}

bool OfferFreeHearts(int) {
    const std::string period = FreeHeartsData::Id();
    WindowsManager* windows = WindowsManager::Find();
    // Without an id there is no period to mark, so nothing is offered.
    if (!windows || period.empty() || wasShown.Read(period) == 1) return false;
    windows->AddStepAfterLevel(ShowFreeHearts, Urgency::News, "free hearts");
    return true;
}

}  // namespace

Feature FreeHeartsDialog::AsFeature() { return {.name = "freeHearts", .offerToday = OfferFreeHearts}; }

void FreeHeartsDialog::Describe(Class<FreeHeartsDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("endsInLabel", &FreeHeartsDialog::endsInLabel);
}

void FreeHeartsDialog::ShowData() {
    // The countdown gets the function itself, not a number read once.
    endsInLabel->Show(FreeHeartsData::SecondsLeft, [this] { CloseScreen(); });
}
