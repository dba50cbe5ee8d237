/*
 * Handles the clicks of two buttons, one that opens a web page and one that shows a screen. The
 * link settles its address whenever it is enabled, before a click can use it, and switches its
 * object off if there is none.
 */
#include "ui/widgets/Links.h"

#include "core/net/ConnectivityPollManager.h"
#include "core/settings/RemoteValues.h"
#include "engine/platform/Device.h"

namespace {
REGISTER(InGameWebLink);
REGISTER(CreditsButton);
}  // namespace

void InGameWebLink::Describe(Class<InGameWebLink>& c) {
    c.Field("url", &InGameWebLink::url);
    c.Field("setting", &InGameWebLink::setting);
    c.Handler("OnClick", &InGameWebLink::OnClick);
}

void InGameWebLink::OnEnable() {
    // A named setting replaces the url of the field, even when its value is empty, and the link
    // then goes away.
    if (!setting.empty()) url = RemoteValues::Get<std::string>("Social", setting);
    if (url.empty()) Host().SetActive(false);
}

void InGameWebLink::OnClick() {
    if (ConnectivityPollManager::HasInternetWithErrorDisplay()) Device::OpenPage(url);
}

void CreditsButton::Describe(Class<CreditsButton>& c) {
    c.Field("creditsScreen", &CreditsButton::creditsScreen);
    c.Handler("OnClick", &CreditsButton::OnClick);
}

void CreditsButton::OnClick() {
    if (creditsScreen) creditsScreen->Show();
}
