#include "app/boot/SaveGate.h"

#include "core/messages/NotificationCenter.h"
#include "engine/run/Application.h"
#include "engine/run/Scenes.h"
#include "engine/storage/Preferences.h"
#include "ports/ModalDialogInfo.h"
#include "ui/text/Localization.h"

static const Registered<SaveGate> registered("SaveGate");

using Preferences::Trouble;

std::string SaveGate::FirstScene(const std::string& wanted) {
    if (Preferences::CurrentTrouble() == Trouble::None) return wanted;
    next = wanted;
    return "SaveGateScene";
}

void SaveGate::Tell() {
    ModalDialogInfo info{.titleKey = "save.unreadable.title",
                         .textKey = "save.unreadable.text",
                         .okButtonTextKey = "button.tryAgain",
                         .onOk = [this] { Start(TryAgain()); }};
    switch (Preferences::CurrentTrouble()) {
        case Trouble::None:
            return Pass();
        case Trouble::Unreadable:
            break;
        case Trouble::Unsaved:
            info.titleKey = "save.unsaved.title";
            info.textKey = "save.unsaved.text";
            info.cancelButtonTextKey = "save.playOn";
            info.onCancel = &SaveGate::Pass;
            break;
        case Trouble::InUse:
            info = {.titleKey = "save.inUse.title", .textKey = "save.inUse.text", .onOk = &Application::Quit};
    }
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog, info);
}

// After a moment in which the dialog is gone: the answer is seen to be a new one.
Routine SaveGate::TryAgain() {
    co_await RealSeconds(0.6);
    Preferences::TryAgain();
    Tell();
}

// The save may speak another language than was assumed without it.
void SaveGate::Pass() {
    Localization::Unload();
    Scenes::LoadInBackground(next)->AllowActivation();
}
