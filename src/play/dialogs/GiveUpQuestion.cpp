/*
 * Asks in a modal dialog whether to leave the level. The answer comes through leave or stay, which
 * move into the message, so whatever they capture must still exist when a button is pressed.
 */
#include "play/dialogs/GiveUpQuestion.h"

#include "core/messages/NotificationCenter.h"
#include "player/inventory/LiveManager.h"
#include "ports/ModalDialogInfo.h"

void AskWhetherToGiveUp(std::function<void()> leave, std::function<void()> stay) {
    const LiveManager* lives = LiveManager::Instance();
    // Only a LiveManager that reports free play takes the loss out of the text; without a manager
    // the dialog names it.
    const bool costsALife = !lives || !lives->IsPlayingFree();
    NotificationCenter::Post(
        NotificationType::UI_ShowModalDialog,
        ModalDialogInfo{.titleKey = "quitLevelDialog.title",
                        .textKey = costsALife ? "quitLevelDialog.text" : "quitLevelDialog.textWithoutLoss",
                        .okButtonTextKey = "quitLevelDialog.leave",
                        .cancelButtonTextKey = "winStreak.stay",
                        .onOk = std::move(leave),
                        .onCancel = std::move(stay),
                        .isOkToLeave = true});
}
