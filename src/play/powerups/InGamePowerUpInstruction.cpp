/*
 * Shows the help for a power-up step when a message asks for it, and passes on the player's
 * answer. Confirming calls the function that came with the message, while cancelling only goes out
 * as a message and hides nothing here. The object starts switched off, and the hide message or a
 * lost game closes it again.
 */
#include "play/powerups/InGamePowerUpInstruction.h"

#include "core/messages/NotificationCenter.h"
#include "ports/MessagePayloads.h"
#include "ui/text/Localization.h"

REGISTER(InGamePowerUpInstruction);

void InGamePowerUpInstruction::Describe(Class<InGamePowerUpInstruction>& c) {
    c.Field("label", &InGamePowerUpInstruction::label);
    c.Field("confirmButton", &InGamePowerUpInstruction::confirmButton);
    c.Handler("OnCancelClicked", &InGamePowerUpInstruction::OnCancelClicked);
    c.Handler("OnConfirmClicked", &InGamePowerUpInstruction::OnConfirmClicked);
}

void InGamePowerUpInstruction::OnCreate() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &InGamePowerUpInstruction::OnShowHelp}, ShowHelpForPowerUp);
    NotificationCenter::AddListener({this, &InGamePowerUpInstruction::OnHideHelp}, HideHelpForPowerUp);
    NotificationCenter::AddListener({this, &InGamePowerUpInstruction::OnHideHelp}, GameLost);
    Host().SetActive(false);
}

void InGamePowerUpInstruction::OnShowHelp(const Notification& note) {
    const auto info = note.Get<InGamePowerUpInstructionInfo>();
    label->SetText(Localization::Get(info.helpKey, true));
    constexpr float inPlaceOfWord = -456, belowWord = -630;
    Host().SetPosition({0, info.leavesWordInSight ? belowWord : inPlaceOfWord});
    confirmAction = info.confirmAction;
    // An empty function means the step has nothing to confirm, so only cancelling is left.
    confirmButton->SetActive(static_cast<bool>(confirmAction));
    Host().Get<ScreenBase>()->Show();
}

void InGamePowerUpInstruction::OnHideHelp() {
    // Dropped even when nothing is on show, so that a late click on the confirm button finds
    // nothing to call.
    confirmAction = {};
    if (Host().IsActive()) Host().Get<ScreenBase>()->Hide(false);
}

void InGamePowerUpInstruction::OnCancelClicked() { NotificationCenter::Post(NotificationType::CancelledPowerUp); }

void InGamePowerUpInstruction::OnConfirmClicked() {
    if (confirmAction) confirmAction();
}
