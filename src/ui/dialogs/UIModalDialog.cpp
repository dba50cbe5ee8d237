#include "ui/dialogs/UIModalDialog.h"

#include <utility>

#include "core/App.h"
#include "engine/draw/Sprite.h"
#include "engine/time/Clock.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

static const Registered<UIModalDialog> registered("UIModalDialog");

namespace {

// A text made by the caller is no key and comes back as it is.
std::string Shown(const std::string& keyOrText) {
    return Localization::Exists(keyOrText) ? Localization::Get(keyOrText, true) : StringExtension::ArabicFix(keyOrText);
}

void Paint(Label& text, bool isGold) {
    text.Host().Parent()->Get<Sprite>()->image = isGold ? "buttonAction" : "buttonPaper";
    text.color = Color::FromHex(isGold ? 0x5a2a10 : 0x7a4fd0);
}

}  // namespace

void UIModalDialog::Describe(Class<UIModalDialog>& c) {
    c.Include<UIScreenBase>();
    c.Field("paper", &UIModalDialog::paper);
    c.Field("titleText", &UIModalDialog::titleText);
    c.Field("descriptionText", &UIModalDialog::descriptionText);
    c.Field("okButtonParent", &UIModalDialog::okButtonParent);
    c.Field("OKButtonOnlyText", &UIModalDialog::OKButtonOnlyText);
    c.Field("okCancelButtonsParent", &UIModalDialog::okCancelButtonsParent);
    c.Field("okCancelTextButtonsParent", &UIModalDialog::okCancelTextButtonsParent);
    c.Field("leaveStayButtonsParent", &UIModalDialog::leaveStayButtonsParent);
    c.Field("OKButtonText", &UIModalDialog::OKButtonText);
    c.Field("cancelButtonText", &UIModalDialog::cancelButtonText);
    c.Field("privacy", &UIModalDialog::privacy);
    c.Field("termsOfUse", &UIModalDialog::termsOfUse);
    c.Handler("OnOKClickedButtonMsg", &UIModalDialog::OnOKClickedButtonMsg);
    c.Handler("OnCloseClickedButtonMsg", &UIModalDialog::OnCloseClickedButtonMsg);
}

void UIModalDialog::Set(const ModalDialogInfo& newInfo) {
    info = newInfo;
    titleText->text = Shown(info->titleKey);
    descriptionText->text = Shown(info->textKey);
    privacy->SetActive(info->showPrivacyAndTermsOfUse);
    termsOfUse->SetActive(info->showPrivacyAndTermsOfUse);
    constexpr float aroundText = 390, linkHeight = 70;
    paper->SetHeight(aroundText + descriptionText->PrintedSize().y + (info->showPrivacyAndTermsOfUse ? linkHeight : 0));
    ShowButtons();
}

void UIModalDialog::ShowButtons() {
    const bool hasCancel = !info->cancelButtonTextKey.empty();
    const bool isPlain = info->okButtonTextKey == "button.ok" && info->cancelButtonTextKey == "button.cancel";
    okButtonParent->SetActive(!hasCancel);
    leaveStayButtonsParent->SetActive(isPlain && info->isOkToLeave);
    okCancelButtonsParent->SetActive(isPlain && !info->isOkToLeave);
    okCancelTextButtonsParent->SetActive(hasCancel && !isPlain);
    OKButtonOnlyText->text = OKButtonText->text = Shown(info->okButtonTextKey);
    if (hasCancel) cancelButtonText->text = Shown(info->cancelButtonTextKey);
    Paint(*OKButtonText, !info->isOkToLeave);
    Paint(*cancelButtonText, info->isOkToLeave);
}

void UIModalDialog::OnUpdate() {
    if (!info || !info->textByNow) return;
    const int second = static_cast<int>(Clock::RealNow());
    if (std::exchange(shownSecond, second) != second) descriptionText->SetText(Shown(info->textByNow()));
}

void UIModalDialog::OnOKClickedButtonMsg() { Answer(&ModalDialogInfo::onOk); }
void UIModalDialog::OnCloseClickedButtonMsg() { Answer(&ModalDialogInfo::onCancel); }

// The screens below are back before the answer runs: it may open another.
void UIModalDialog::Answer(std::function<void()> ModalDialogInfo::*action) {
    if (!info) return;  // a second tap on the way out
    ClosedByPlayerMsg();
    const std::function<void()> run = (*info).*action;
    info.reset();
    if (run) run();
    if (ModalDialogsManager* manager = ModalDialogsManager::Instance()) manager->resetInfo();
}

void UIModalDialog::OnDisable() {
    UIScreenBase::OnDisable();
    if (App::isQuitting) return;
    if (ModalDialogsManager* manager = ModalDialogsManager::Find()) manager->DialogDisabled();
}
