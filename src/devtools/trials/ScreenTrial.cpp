/*
 * Opens screens and covers at the touch of a button, mostly by posting the message that each of
 * them listens for. The handlers are bound by name in Describe and don't depend on each other. The
 * covers are taken away again from here, by a timed routine or by the answer to a download.
 * Message boxes also come back through OnDequeueModalDialog, which posts the next one in the
 * queue.
 */
#include "devtools/trials/ScreenTrial.h"

#include "core/downloads/SHDLoader.h"
#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "devtools/trials/OperationInProgressDialog.h"
#include "ports/ModalDialogInfo.h"
#include "ui/dialogs/InternetRequirementDialog.h"
#include "ui/text/Localization.h"
#include "ui/utils/ResolutionSwitchController.h"
#include "ui/utils/UIUtils.h"
#include "ui/widgets/Toast.h"

REGISTER(ScreenTrial);

namespace {

// How long the spinner and the blocker stay up.
constexpr float coveredSeconds = 2;

void Post(NotificationType type) { NotificationCenter::Post(type); }

}  // namespace

void ScreenTrial::Describe(Class<ScreenTrial>& c) {
    c.Field("notice", &ScreenTrial::notice);
    // The handlers are private and found by these strings, so a name changed here must also change
    // where the message is sent.
    c.Handler("OnMessagesMsg", &ScreenTrial::OnMessagesMsg);
    c.Handler("OnProgressMsg", &ScreenTrial::OnProgressMsg);
    c.Handler("OnNoticeMsg", &ScreenTrial::OnNoticeMsg);
    c.Handler("OnSpinnerMsg", &ScreenTrial::OnSpinnerMsg);
    c.Handler("OnBlockerMsg", &ScreenTrial::OnBlockerMsg);
    c.Handler("OnSharperMsg", &ScreenTrial::OnSharperMsg);
    c.Handler("OnFullDiskMsg", &ScreenTrial::OnFullDiskMsg);
}

void ScreenTrial::OnCreate() {
    NotificationCenter::AddListener({this, &ScreenTrial::OnDequeueModalDialog},
                                    NotificationType::UI_DequeueModalDialog);
}

// One with each set of buttons; they come one after another.
void ScreenTrial::OnMessagesMsg() {
    // All three are posted in the same go. The first leaves the button texts at their defaults,
    // the second adds a cancel button and the legal links, and the third names both buttons
    // itself.
    for (const ModalDialogInfo& info : {
             ModalDialogInfo{.titleKey = "noInternet.title", .textKey = "noInternet.text"},
             ModalDialogInfo{.titleKey = "quitLevelDialog.title",
             .textKey = "quitLevelDialog.text",
             .cancelButtonTextKey = "button.cancel",
             .showPrivacyAndTermsOfUse = true},
             ModalDialogInfo{.titleKey = "doYouLikeGameDialog.title",
             .textKey = "notEnoughDiskSpaceForLanguage.text",
             .okButtonTextKey = "doYouLikeGameDialog.button.later",
             .cancelButtonTextKey = "doYouLikeGameDialog.button.no"},
         }) {
        NotificationCenter::Post(NotificationType::UI_ShowModalDialog, info);
    }
}

// No onCancel is given, so the close button only closes the dialog. The count starts at 60.
void ScreenTrial::OnProgressMsg() {
    NotificationCenter::Post(NotificationType::UI_ShowOperationInProgressDialog,
                             OperationInProgressDialogInfo{.titleKey = "languageSelector.downloading.title",
                                                           .textKey = "languageSelector.downloading.text",
                                                           .timeOut = 60});
}

void ScreenTrial::OnNoticeMsg() {
    const std::string language = Localization::Language();
    notice->Show();
    // The same language is passed for both arguments, so the notice has something to name without
    // a real change of language.
    notice->Host().Get<InternetRequirementDialog>()->Init(language, language);
}

// Nothing else here would end the spinner, so its end is arranged together with its start.
void ScreenTrial::OnSpinnerMsg() {
    Post(NotificationType::UI_ShowBlockingThrobbler);
    Start(UIUtils::DelayedActionCoroutine([] { Post(NotificationType::UI_HideBlockingThrobbler); }, coveredSeconds));
}

// The messages are not counted. After taps at 0 and 1 seconds the first routine hides the sheet at
// 2, although the second tap asked for it until 3.
void ScreenTrial::OnBlockerMsg() {
    Post(NotificationType::UI_ShowGameBlocker);
    Start(UIUtils::DelayedActionCoroutine([] { Post(NotificationType::UI_HideGameBlocker); }, coveredSeconds));
}

// As on a device with a very fine screen.
void ScreenTrial::OnSharperMsg() {
    ResolutionSwitchController::ChooseSHD(true);
    Post(NotificationType::UI_ShowBlockingThrobbler);
    // The spinner goes in either case, and before the error is shown, so that it can't stay up
    // over the message.
    SHDLoader::ShowAll({}, [](bool areAllThere) {
        Post(NotificationType::UI_HideBlockingThrobbler);
        if (!areAllThere) UIUtils::ShowServerError("sharper pictures");
    });
}

void ScreenTrial::OnFullDiskMsg() {
    // With all the pictures on the device there is nothing to warn about, and the choice of
    // pictures is left alone.
    if (SHDLoader::HasDownloadedAllAtlases()) return Toast::Show("The sharper pictures are here already");
    // The mark of a warning already seen is deleted first, so that it can be tried on each tap.
    QXPrefs::DeleteKey("AlreadySeenLowDiskSpaceForSHDWarning");
    ResolutionSwitchController::ChooseSHD(true);
    ResolutionSwitchController::WarnOfFullDisk(0);
}

void ScreenTrial::OnDequeueModalDialog(const Notification& note) {
    const ModalDialogInfo next = note.Get<ModalDialogInfo>();
    // Posted from a routine with no delay, not straight from this handler, which is still
    // answering the last message. The info is captured by value because the note may be gone by
    // then.
    Start(UIUtils::DelayedActionCoroutine(
        [next] { NotificationCenter::Post(NotificationType::UI_ShowModalDialog, next); }, 0));
}
