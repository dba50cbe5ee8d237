/*
 * Runs one endless routine that looks for trouble with saving, tries again, and opens a dialog if
 * that fails too. The dialog's answers only change isTelling and peaceUntil, which the routine
 * reads in its next round.
 */
#include "core/prefs/SaveWatch.h"

#include "core/messages/NotificationCenter.h"
#include "engine/storage/Preferences.h"
#include "engine/time/Clock.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"

REGISTER(SaveWatch);

using Preferences::Trouble;

Routine SaveWatch::Watch() {
    for (;;) {
        co_await RealSeconds(SECONDS_BETWEEN_TRIES);
        // TryAgain is called only when there is trouble, and also while the player is off the map
        // or has asked for peace: only the dialog waits for calm.
        const bool isUnsaved =
            Preferences::CurrentTrouble() != Trouble::None && Preferences::TryAgain() != Trouble::None;
        const bool isCalm = Port<ScreenFlowPort>::Get().IsViewingMap() && Clock::RealNow() >= peaceUntil;
        if (isUnsaved && isCalm && !isTelling) Tell();
    }
}

// The next round tries again, and tells again where it fails.
void SaveWatch::Tell() {
    // Stays set until a button is pressed, so that later rounds don't stack a second dialog on
    // this one.
    isTelling = true;
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "save.unsaved.title",
                                             .textKey = "save.unsaved.text",
                                             .okButtonTextKey = "button.tryAgain",
                                             .cancelButtonTextKey = "save.playOn",
                                             .onOk = [this] { isTelling = false; },
                                             .onCancel =
                                                 [this] {
                                                     isTelling = false;
                                                     // Refused at real time 1000, the dialog stays away
                                                     // until 1600, while the tries go on every 5 seconds.
                                                     peaceUntil = Clock::RealNow() + SECONDS_OF_PEACE;
                                                 }});
}
