#include "ui/dialogs/ModalDialogsManager.h"

#include "core/messages/NotificationCenter.h"
#include "ui/dialogs/UIModalDialog.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

static const Registered<ModalDialogsManager> registered("ModalDialogsManager");

using SRResources::CanvasScreens::GUI_ModalDialog;

void ModalDialogsManager::OnBegin() {
    NotificationCenter::AddListener({this, &ModalDialogsManager::OnShowModalDialog},
                                    NotificationType::UI_ShowModalDialog);
}

void ModalDialogsManager::OnShowModalDialog(const Notification& note) {
    const auto info = note.Get<ModalDialogInfo>();
    if (isShowing) {
        queue.push_back(info);
        return;
    }
    auto* dialog = GUIManager::ShowGUI<UIModalDialog>(GUI_ModalDialog);
    isShowing = dialog != nullptr;
    if (dialog) dialog->Set(info);
}

void ModalDialogsManager::resetInfo() {
    isShowing = false;
    GUIManager::DisableGUI(GUI_ModalDialog);
}

// The screen flow posts the request again one frame later.
void ModalDialogsManager::DialogDisabled() {
    if (isShowing || queue.empty()) return;
    const ModalDialogInfo next = std::move(queue.front());
    queue.pop_front();
    NotificationCenter::Post(NotificationType::UI_DequeueModalDialog, next);
}
