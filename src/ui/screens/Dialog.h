// Makes an older screen take part in the dialog protocol. It sits beside a ScreenBase.
#pragma once

#include <functional>

#include "ui/screens/DialogProtocol.h"

class Dialog : public Component {
  public:
    Dialog() : protocol(ScreenStack::Older(), *this) {}

    void ClosedByPlayerMsg();
    // The hide that follows counts as the player's.
    void MarkClosedByPlayer() { protocol.MarkClosedByPlayer(); }
    // Leaves the protocol's memory: it will not come back by itself.
    void RemoveFromStack(bool hide);
    std::function<void()> onDialogClosed;

    static int NumOfDialogs() { return ScreenStack::Older().Count(); }
    static void ResetStack() { ScreenStack::Older().Reset(); }
    // Runs the action in the first frame without an older dialog, or at once.
    static void ShowWhenNoDialogs(Component& owner, std::function<void()> action);

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    static void Describe(Class<Dialog>& c);

  protected:
    ScreenBase& Screen() const { return *screenBase; }

  private:
    DialogProtocol protocol;
    Handle<ScreenBase> screenBase;
    bool needsInfoBar = false;
};
