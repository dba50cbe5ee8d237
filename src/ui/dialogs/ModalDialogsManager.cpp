/*
 * Lets one modal dialog show at a time and queues requests that arrive meanwhile. `shown` is set
 * while a dialog is up. An answer leads to resetInfo, which takes the screen down; the dialog's
 * OnDisable then calls DialogDisabled, which sends the next request on its way.
 */
#include "ui/dialogs/ModalDialogsManager.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "ui/dialogs/UIModalDialog.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

REGISTER(ModalDialogsManager);

using namespace SRResources::CanvasScreens;

void ModalDialogsManager::Say(const std::string& key) {
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = key + ".title", .textKey = key + ".text"});
}

void ModalDialogsManager::OnBegin() {
    NotificationCenter::AddListener({this, &ModalDialogsManager::OnShowModalDialog},
                                    NotificationType::UI_ShowModalDialog);
}

void ModalDialogsManager::OnShowModalDialog(const Notification& note) {
    const auto info = note.Get<ModalDialogInfo>();
    if (shown) {
        queue.push_back(info);
        return;
    }
    const ResourceRef& screen = info.letter ? GUI_LetterDialog : GUI_ModalDialog;
    auto* dialog = GUIManager::ShowGUI<UIModalDialog>(screen);
    if (!dialog) return;
    // Set only once the screen exists, so a dialog that fails to open doesn't hold up later
    // requests.
    shown = &screen;
    dialog->Set(info);
}

void ModalDialogsManager::resetInfo() {
    // `shown` is cleared before the screen is disabled, because DialogDisabled does nothing while
    // it is set.
    if (const ResourceRef* screen = std::exchange(shown, nullptr)) GUIManager::DisableGUI(*screen);
}

// The screen flow posts the request again one frame later.
void ModalDialogsManager::DialogDisabled() {
    if (shown || queue.empty()) return;
    const ModalDialogInfo next = std::move(queue.front());
    queue.pop_front();
    NotificationCenter::Post(NotificationType::UI_DequeueModalDialog, next);
}
