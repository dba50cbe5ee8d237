#include "services/care/SupportWrapper.h"

#include <utility>

#include "core/messages/NotificationCenter.h"
#include "publisher_sdk/QuorvaneSDK.h"
#include "publisher_sdk/fronts/CustomerSupportManager.h"
#include "publisher_sdk/vendors/LocalHelpDesk.h"
#include "ui/screens/GUIManager.h"
#include "ui/screens/SRResources.h"

static const Registered<SupportWrapper> registered("SupportWrapper");

namespace {

// Where no help desk brings pages of its own.
void ShowFaqs(std::function<void()> onClosed) {
    UIScreenBase* page = GUIManager::ShowGUI(SRResources::CanvasScreens::GUI_HelpDialog);
    if (page) page->onDialogClosed = std::move(onClosed);
}

}  // namespace

void SupportWrapper::OnBegin() {
    Quorvane::LocalHelpDesk::showFaqs = ShowFaqs;
    NotificationCenter::AddListener({this, &SupportWrapper::OnShowFeedbackDialog},
                                    NotificationType::ShowFeedbackDialog);
}

void SupportWrapper::OnDestroy() {
    if (IsTheInstance()) Quorvane::LocalHelpDesk::showFaqs = {};
}

void SupportWrapper::OnShowFeedbackDialog() { Quorvane::QuorvaneSDK::Support().ShowHelp(); }
