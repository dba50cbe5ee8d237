// Something takes its time: what it is, how many seconds it may still need, and a way out.
#pragma once

#include "engine/text/Label.h"
#include "ui/screens/Dialog.h"

class Notification;

// Goes with UI_ShowOperationInProgressDialog.
struct OperationInProgressDialogInfo {
    std::string titleKey;
    std::string textKey;
    std::function<void()> onCancel = {};
    float timeOut = 0;  // seconds; reaching it only ends the count
};

class OperationInProgressDialog : public Dialog {
  public:
    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Class<OperationInProgressDialog>& c);

  private:
    void OnShow(const Notification& note);
    void OnHide() { RemoveFromStack(true); }
    void OnCloseClickedButtonMsg();

    Handle<Label> title;
    Handle<Label> text;
    Handle<Label> timeOutLabel;
    float timeLeft = 0;
    std::function<void()> onCancel;
};
