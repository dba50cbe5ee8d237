/*
 * Fills the update screen from a VersionInfo and leads to the game's store page. Init uses the
 * label, button and paper bound in Describe, so it is called on a screen that is already open.
 */
#include "services/care/UIVersionUpdateUINotification.h"

#include "engine/platform/Device.h"
#include "publisher_sdk/vendors/NativeSupport.h"
#include "services/care/NewVersionManager.h"
#include "ui/text/StringExtension.h"

REGISTER(UIVersionUpdateUINotification);

void UIVersionUpdateUINotification::Describe(Class<UIVersionUpdateUINotification>& c) {
    c.Include<UIScreenBase>();
    c.Field("paper", &UIVersionUpdateUINotification::paper);
    c.Field("whatsNew", &UIVersionUpdateUINotification::whatsNew);
    c.Field("closeButton", &UIVersionUpdateUINotification::closeButton);
    c.Handler("OnUpdateClickMsg", &UIVersionUpdateUINotification::OnUpdateClickMsg);
}

void UIVersionUpdateUINotification::Init(const VersionInfo& info) {
    whatsNew->SetText(StringExtension::ArabicFix(info.whatsNew));
    // A forced update leaves no button to close the screen.
    closeButton->SetActive(!info.forceUpdate);
    constexpr float aroundText = 790;
    // Measured only after the text is set: a text 210 high makes the paper 1000 high.
    paper->SetHeight(aroundText + whatsNew->PrintedSize().y);
}

void UIVersionUpdateUINotification::OnUpdateClickMsg() {
    Device::OpenPage("market://details?id=" + Quorvane::NativeSupport::Get().PackageName().value_or(""));
}
