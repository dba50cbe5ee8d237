/*
 * Tells the player about a running operation and lets them leave it. A message with
 * OperationInProgressDialogInfo fills the labels, the count and the cancel function, and then
 * shows the screen; a second message takes it off the stack. Between the two OnUpdate counts down,
 * and the close button runs the cancel function. The listeners are added in OnCreate, before the
 * object is switched off to wait for the first message.
 */
#include "devtools/trials/OperationInProgressDialog.h"

#include <cmath>
#include <utility>

#include "core/messages/NotificationCenter.h"
#include "engine/base/Text.h"
#include "engine/time/Clock.h"
#include "ui/text/Localization.h"

REGISTER(OperationInProgressDialog);

void OperationInProgressDialog::Describe(Class<OperationInProgressDialog>& c) {
    c.Include<Dialog>();
    c.Field("title", &OperationInProgressDialog::title);
    c.Field("text", &OperationInProgressDialog::text);
    c.Field("timeOutLabel", &OperationInProgressDialog::timeOutLabel);
    c.Handler("OnCloseClickedButtonMsg", &OperationInProgressDialog::OnCloseClickedButtonMsg);
}

void OperationInProgressDialog::OnCreate() {
    Dialog::OnCreate();
    NotificationCenter::AddListener({this, &OperationInProgressDialog::OnShow},
                                    NotificationType::UI_ShowOperationInProgressDialog);
    NotificationCenter::AddListener({this, &OperationInProgressDialog::OnHide},
                                    NotificationType::UI_HideOperationInProgressDialog);
    Host().SetActive(false);
}

void OperationInProgressDialog::OnShow(const Notification& note) {
    const auto info = note.Get<OperationInProgressDialogInfo>();
    title->text = Localization::Get(info.titleKey, true);
    text->text = Localization::Get(info.textKey, true);
    // A new message replaces the cancel function of an earlier operation without calling it.
    onCancel = info.onCancel;
    timeLeft = info.timeOut;
    Screen().Show();
}

void OperationInProgressDialog::OnUpdate() {
    // Written before the time is taken off, so the first frame shows the full number. With 0.4
    // seconds left it reads "0", and from zero on it is blank, as it is throughout for a timeOut
    // of 0.
    timeOutLabel->text = timeLeft > 0 ? Text(std::lround(timeLeft)) : "";
    timeLeft -= Clock::UnscaledDelta();
}

void OperationInProgressDialog::OnCloseClickedButtonMsg() {
    ClosedByPlayerMsg();
    // Emptied before it is called, so that it runs once at most. If it opens this dialog again,
    // the new function is not wiped out afterwards.
    if (const auto cancel = std::exchange(onCancel, {})) cancel();
}
