/*
 * Decides whether the wanted scene may begin or the gate's own comes first, and there shows the
 * dialog that fits the trouble. FirstScene has to run before the gate, as it leaves in the static
 * next what Pass will load. TryAgain comes back to Tell, so the question repeats while the trouble
 * lasts; damage is told of only when there is no trouble.
 */
#include "app/boot/SaveGate.h"

#include "core/messages/NotificationCenter.h"
#include "engine/run/Application.h"
#include "engine/run/Scenes.h"
#include "engine/storage/Preferences.h"
#include "ports/ModalDialogInfo.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/screens/UIScreenBase.h"
#include "ui/text/Localization.h"

REGISTER(SaveGate);

using Preferences::Damage;
using Preferences::Trouble;

namespace {

// Stays until the player begins anew or has the help that he chose, also over a restart.
constexpr const char* lostKey = "IsLossOfSaveUntold";

// More than a question: a loss found now is also saved as a mark, which makes it news in later
// runs too. Other damage leaves no mark and counts only while FoundDamage reports it.
bool HasNews() {
    if (Preferences::FoundDamage() == Damage::Lost) {
        Preferences::SetInt(lostKey, 1);
        Preferences::Save();
    }
    return Preferences::FoundDamage() != Damage::None || Preferences::Has(lostKey);
}

}  // namespace

std::string SaveGate::FirstScene(const std::string& wanted) {
    // Trouble is tested first, so that HasNews, which may save, isn't called while the save is in
    // trouble.
    if (Preferences::CurrentTrouble() == Trouble::None && !HasNews()) return wanted;
    next = wanted;
    return "SaveGateScene";
}

void SaveGate::TellOfDamage() {
    // HasNews has run before this and marks every loss, so without the mark the damage is of the
    // milder kind.
    if (!Preferences::Has(lostKey)) {
        return NotificationCenter::Post(
            NotificationType::UI_ShowModalDialog,
            ModalDialogInfo{
                .titleKey = "save.restored.title", .textKey = "save.restored.text", .onOk = &SaveGate::Pass});
    }
    UIScreenBase* dialog = GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_LostSaveDialog);
    // Each of the dialog's buttons ends in closing it, so this one hook covers them all.
    dialog->onDialogClosed = &SaveGate::Pass;
}

void SaveGate::ForgetLoss() {
    Preferences::Delete(lostKey);
    Preferences::Save();
}

void SaveGate::Tell() {
    // Begins as the dialog for Unreadable, which offers only another try. Unsaved changes the
    // words, keeps the retry and adds a way to play on; InUse replaces everything, and its button
    // quits.
    ModalDialogInfo info{.titleKey = "save.unreadable.title",
                         .textKey = "save.unreadable.text",
                         .okButtonTextKey = "button.tryAgain",
                         .onOk = [this] { Start(TryAgain()); }};
    switch (Preferences::CurrentTrouble()) {
        case Trouble::None:
            return HasNews() ? TellOfDamage() : Pass();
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
