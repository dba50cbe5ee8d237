/*
 * Shows one request as a sheet with text and one or two buttons, and runs the caller's action for
 * the button tapped. Set stores the request in `info`, which stays filled until the first answer
 * and so marks whether a tap still counts. Answer runs the action and then tells
 * ModalDialogsManager to take the screen down; OnDisable reports back, so that the next queued
 * message can come.
 */
#include "ui/dialogs/UIModalDialog.h"

#include <utility>

#include "core/App.h"
#include "engine/time/Clock.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

REGISTER(UIModalDialog);

namespace {

// A text made by the caller is no key and comes back as it is.
std::string Shown(const std::string& keyOrText) {
    return Localization::Exists(keyOrText) ? Localization::Get(keyOrText, true) : StringExtension::ArabicFix(keyOrText);
}

}  // namespace

void UIModalDialog::Describe(Class<UIModalDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("paper", &UIModalDialog::paper);
    c.Field("messenger", &UIModalDialog::messenger);
    c.Field("giver", &UIModalDialog::giver);
    c.Field("held", &UIModalDialog::held);
    c.Field("titleText", &UIModalDialog::titleText);
    c.Field("descriptionText", &UIModalDialog::descriptionText);
    c.Field("okButtonParent", &UIModalDialog::okButtonParent);
    c.Field("okCancelButtonsParent", &UIModalDialog::okCancelButtonsParent);
    c.Field("okTexts", &UIModalDialog::okTexts);
    c.Field("cancelTexts", &UIModalDialog::cancelTexts);
    c.Field("leaveStayButtonsParent", &UIModalDialog::leaveStayButtonsParent);
    c.Field("privacy", &UIModalDialog::privacy);
    c.Field("termsOfUse", &UIModalDialog::termsOfUse);
    c.Handler("OnOKClickedButtonMsg", &UIModalDialog::OnOKClickedButtonMsg);
    c.Handler("OnCloseClickedButtonMsg", &UIModalDialog::OnCloseClickedButtonMsg);
}

void UIModalDialog::Set(const ModalDialogInfo& newInfo) {
    info = newInfo;
    titleText->text = Shown(info->titleKey);
    descriptionText->text = Shown(info->textKey);
    messenger->SetActive(info->held.empty());
    giver->SetActive(!info->held.empty());
    if (!info->held.empty()) held->image = info->held;
    privacy->SetActive(info->showPrivacyAndTermsOfUse);
    termsOfUse->SetActive(info->showPrivacyAndTermsOfUse);
    // The height is measured after the new description is in place. A text 200 high with links
    // gives 390 + 200 + 70 = 660.
    constexpr float aroundText = 390, linkHeight = 70;
    const bool hasLinks = privacy->IsActiveSelf() || termsOfUse->IsActiveSelf();
    paper->SetHeight(aroundText + descriptionText->PrintedSize().y + (hasLinks ? linkHeight : 0));
    ShowButtons();
}

// Exactly one button group is active: OK alone without a cancel text, otherwise leave-and-stay or
// OK-and-cancel, depending on isOkToLeave. The labels of the hidden groups are filled too.
void UIModalDialog::ShowButtons() {
    const bool hasCancel = !info->cancelButtonTextKey.empty();
    okButtonParent->SetActive(!hasCancel);
    okCancelButtonsParent->SetActive(hasCancel && !info->isOkToLeave);
    leaveStayButtonsParent->SetActive(hasCancel && info->isOkToLeave);
    for (const Handle<Label>& text : okTexts) text->SetText(Shown(info->okButtonTextKey));
    for (const Handle<Label>& text : cancelTexts) text->SetText(hasCancel ? Shown(info->cancelButtonTextKey) : "");
}

void UIModalDialog::OnUpdate() {
    if (!info || !info->textByNow) return;
    const int second = static_cast<int>(Clock::RealNow());
    // The text is rebuilt when the whole second changes, not on each update, which suits a
    // countdown.
    if (std::exchange(shownSecond, second) != second) descriptionText->SetText(Shown(info->textByNow()));
}

void UIModalDialog::OnOKClickedButtonMsg() { Answer(&ModalDialogInfo::onOk); }
void UIModalDialog::OnCloseClickedButtonMsg() { Answer(&ModalDialogInfo::onCancel); }

// The screens below are back before the answer runs: it may open another.
void UIModalDialog::Answer(std::function<void()> ModalDialogInfo::*action) {
    if (!info) return;  // a second tap on the way out
    ClosedByPlayerMsg();
    // Copied out first, because the reset below destroys the stored function. Emptying `info`
    // before the call also means that a tap arriving during the action is ignored.
    const std::function<void()> run = (*info).*action;
    info.reset();
    if (run) run();
    // Comes after the action: while the manager still counts this dialog as shown, a message that
    // reaches it from the action is queued instead of opening on top.
    if (ModalDialogsManager* manager = ModalDialogsManager::Instance()) manager->resetInfo();
}

void UIModalDialog::OnDisable() {
    UIScreenBase::OnDisable();
    // On the way out of the application no further message should be raised.
    if (App::isQuitting) return;
    if (ModalDialogsManager* manager = ModalDialogsManager::Find()) manager->DialogDisabled();
}
