#include "ui/dialogs/ExitApplicationPrompt.h"

#include "core/messages/NotificationCenter.h"
#include "engine/run/Application.h"
#include "ports/ModalDialogInfo.h"

static const Registered<ExitApplicationPrompt> registered("ExitApplicationPrompt");

void ExitApplicationPrompt::Describe(Class<ExitApplicationPrompt>& c) {
    c.Handler("OnAndroidBackClickedMsg", &ExitApplicationPrompt::OnAndroidBackClickedMsg);
}

void ExitApplicationPrompt::OnAndroidBackClickedMsg() {
    if (isDialogActive) return;
    isDialogActive = true;
    const auto stay = [self = Handle(this)] {
        if (self) self->isDialogActive = false;
    };
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "android.exitGame.title",
                                             .textKey = "android.exitGame.prompt",
                                             .cancelButtonTextKey = "button.cancel",
                                             .onOk = [] { Application::Quit(); },
                                             .onCancel = stay,
                                             .isOkToLeave = true});
}
