// Tells the next step of a power-up, and takes the answer: cancel, or also confirm.
#pragma once

#include <functional>

#include "engine/text/Label.h"
#include "ui/screens/ScreenBase.h"

class Notification;

class InGamePowerUpInstruction : public Component {
  public:
    Handle<Label> label;
    Handle<Object> confirmButton;

    void OnCancelClicked();
    void OnConfirmClicked();

    void OnCreate() override;
    static void Describe(Class<InGamePowerUpInstruction>& c);

  private:
    void OnShowHelp(const Notification& note);
    void OnHideHelp();

    std::function<void()> confirmAction;
};
