#include "app/PublisherLink.h"

#include "core/messages/NotificationCenter.h"
#include "core/net/Servers.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "publisher_sdk/ConsentHelper.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/fronts/CustomerSupportManager.h"
#include "publisher_sdk/vendors/LocalSupport.h"

using Quorvane::QuorvaneSDK;

namespace {

void ShowAlert(const Quorvane::DialogConfig& config, Quorvane::LocalSupport::Answer answer) {
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = config.title,
                                             .textKey = config.message,
                                             .okButtonTextKey = config.pos_btn_label,
                                             .cancelButtonTextKey = config.neg_btn_label,
                                             .onOk = [answer] { answer(true); },
                                             .onCancel = [answer] { answer(false); }});
}

}  // namespace

void PublisherLink::OnBegin() {
    Port<PublisherPort>::Register(this);
    Quorvane::LocalSupport::showAlert = ShowAlert;
    QuorvaneSDK& sdk = QuorvaneSDK::Instance();
    // On a desk one address stands for all of the publisher's servers.
    const std::string server = Servers::Url(Servers::publisher, "");
    if (!server.empty()) Quorvane::QuorvaneSDKConfig::UseServer(server);
    Quorvane::Consent& consent = Quorvane::ConsentHelper::Data();
    if (!consent.IsSet()) consent.SetValue(true);
    // On a first run there is none yet; the library then takes the one that registration brings.
    if (!sdk.Qvdid().empty()) sdk.SetPlayerID(sdk.Qvdid());
}

// By now everybody who waits for the library has said so.
void PublisherLink::OnStart() { QuorvaneSDK::Instance().Initialize(); }

void PublisherLink::OnDestroy() {
    if (IsTheInstance()) Port<PublisherPort>::Register(nullptr);
}

std::string PublisherLink::DeviceId() const { return QuorvaneSDK::Instance().Qvdid(); }
bool PublisherLink::HasHelpPages() const { return QuorvaneSDK::Support().Installed(); }
