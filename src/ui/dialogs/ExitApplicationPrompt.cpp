/*
 * Answers the Android back key with a question about quitting, provided the main menu or the map
 * is at rest and no screen is open.
 */
#include "ui/dialogs/ExitApplicationPrompt.h"

#include "core/messages/NotificationCenter.h"
#include "engine/run/Application.h"
#include "ports/MapPort.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/ScreenFlowPort.h"
#include "ui/screens/DialogProtocol.h"

REGISTER(ExitApplicationPrompt);

void ExitApplicationPrompt::Describe(Class<ExitApplicationPrompt>& c) {
    c.Handler("OnAndroidBackClickedMsg", &ExitApplicationPrompt::OnAndroidBackClickedMsg);
}

// Only where there is nothing else to go back from: a level that begins or ends, and a screen without a way back, wait.
void ExitApplicationPrompt::OnAndroidBackClickedMsg() {
    const MenuState state = Port<ScreenFlowPort>::Get().CurrentState();
    const bool isAtRest = state == MenuState::MainMenu || state == MenuState::ViewingMap;
    // The order matters: ComeNearer() is called only at rest with no screen open, and if it
    // returns true the question isn't posted.
    if (!isAtRest || ScreenStack::IsAnyOpen() || Port<MapPort>::Get().ComeNearer()) return;
    // A cancel text together with isOkToLeave makes UIModalDialog show its leave-and-stay buttons.
    // No onCancel is given, so staying just closes the question.
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "android.exitGame.title",
                                             .textKey = "android.exitGame.prompt",
                                             .okButtonTextKey = "android.exitGame.close",
                                             .cancelButtonTextKey = "winStreak.stay",
                                             .onOk = [] { Application::Quit(); },
                                             .isOkToLeave = true});
}
