/*
 * Answers the game's help desk calls without any service behind them: the replies go out through
 * SendToSdkLater as named messages, as a native SDK would send them. Of the metadata only the
 * names reach the log.
 */
#include "publisher_sdk/vendors/LocalHelpDesk.h"

#include "engine/base/Log.h"
#include "engine/platform/Device.h"
#include "publisher_sdk/base/QVMainThreadDispatcher.h"
#include "publisher_sdk/vendors/NativeSupport.h"

namespace Quorvane {
std::unique_ptr<HelpDesk> HelpDesk::Make() { return makeOther ? makeOther() : std::make_unique<LocalHelpDesk>(); }

void LocalHelpDesk::SetMetadata(const QVRecord& metadata) {
    std::string names;  // whom they describe is nothing for a log
    for (const auto& [name, value] : metadata) names += (names.empty() ? "" : ", ") + name;
    Log::Info("The help desk knows of the player: ", names);
}

void LocalHelpDesk::ShowFaqs() {
    SendToSdkLater("supportSessionBegan", "");
    if (showFaqs) showFaqs([] { SendToSdkLater("supportSessionEnded", ""); });
}

void LocalHelpDesk::ShowRatingAlert(const std::string& reviewUrl) {
    // Success means that the page was opened, not that the player rated anything.
    SendToSdkLater("alertToRateAppAction", Device::OpenPage(reviewUrl) ? "success" : "fail");
}

void LocalHelpDesk::RequestNotificationCount() { SendToSdkLater("didReceiveNotificationCount", "0"); }

}  // namespace Quorvane
