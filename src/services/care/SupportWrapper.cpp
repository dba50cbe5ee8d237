/*
 * Connects the game's help buttons with the support pages. At the start it gives the local help
 * desk a function that shows the game's own FAQ screen, and it listens for ShowFeedbackDialog. A
 * request to write brings up a dialog with the address; other requests, and those for which no
 * address is set, go to the library's help.
 */
#include "services/care/SupportWrapper.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "engine/platform/Device.h"
#include "ports/ModalDialogInfo.h"
#include "ports/Port.h"
#include "ports/PublisherPort.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/fronts/CustomerSupportManager.h"
#include "publisher_sdk/vendors/LocalHelpDesk.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"
#include "ui/text/Localization.h"

REGISTER(SupportWrapper);

namespace {

// Where no help desk brings pages of its own.
void ShowFaqs(std::function<void()> onClosed) {
    UIScreenBase* page = GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_HelpDialog);
    // ShowGUI may give no page, so the callback is only handed to one that is there.
    if (page) page->onDialogClosed = std::move(onClosed);
}

// The letter may also be written elsewhere: address and number stand on the screen.
bool TellHowToWrite() {
    const std::string address = RemoteValues::Get<std::string>("Social", "supportMail");
    // False tells the caller that nothing was shown, so that it can open the help instead.
    if (address.empty()) return false;
    const std::string number = Port<PublisherPort>::Get().DeviceId();
    // An empty device id is taken to mean that the device was never online; the text chosen then
    // speaks of the address alone.
    const bool wasEverOnline = !number.empty();
    const std::string text =
        Format(Localization::Get(wasEverOnline ? "save.lost.address" : "save.lost.addressAlone"), {address, number});
    // Runs when the button is pressed, after this function has returned, and so keeps copies of
    // address and number.
    const auto write = [address, number] { Device::OpenPage(Text("mailto:", address, "?subject=", number)); };
    // textKey carries the finished text with the address filled in, while the other fields are
    // keys.
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "save.lost.write",
                                             .textKey = text,
                                             .okButtonTextKey = "save.lost.writeNow",
                                             .cancelButtonTextKey = "button.notNow",
                                             .onOk = write});
    return true;
}

}  // namespace

void SupportWrapper::OnBegin() {
    Quorvane::LocalHelpDesk::showFaqs = ShowFaqs;
    NotificationCenter::AddListener({this, &SupportWrapper::OnShowFeedbackDialog},
                                    NotificationType::ShowFeedbackDialog);
}

void SupportWrapper::OnDestroy() {
    // Only the valid instance takes the function back; a surplus one that is destroyed must not
    // cut off the help of the other.
    if (IsTheInstance()) Quorvane::LocalHelpDesk::showFaqs = {};
}

void SupportWrapper::OnShowFeedbackDialog(const Notification& note) {
    const bool wantsToWrite = note.Get<std::string_view>() == "write";
    // TellHowToWrite is only reached when the player wants to write, as || stops at the first true
    // side.
    if (!wantsToWrite || !TellHowToWrite()) Quorvane::QuorvaneSDK::Support().ShowHelp();
}
