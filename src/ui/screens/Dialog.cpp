/*
 * Ties a ScreenBase to a DialogProtocol on the older stack. OnCreate finds the screen and
 * subscribes to its events, and enabling, disabling and closing are then passed on to the
 * protocol, which decides who hides and who returns.
 */
#include "ui/screens/Dialog.h"

#include "engine/base/Log.h"

namespace {

REGISTER(Dialog);

// The action is taken by value, so the routine owns it while it waits over several frames. Dialogs
// that wait on the stack count too, not just the one in view.
Routine WaitForNoDialogs(std::function<void()> action) {
    while (Dialog::NumOfDialogs() > 0) co_await NextFrame();
    action();
}

}  // namespace

void Dialog::Describe(Class<Dialog>& c) {
    c.Field("needsInfoBar", &Dialog::needsInfoBar);
    c.Handler("ClosedByPlayerMsg", &Dialog::ClosedByPlayerMsg);
}

void Dialog::OnCreate() {
    screenBase = Host().Get<ScreenBase>();
    if (!screenBase) {
        Log::Error("Dialog \"", Host().Path(), "\" has no ScreenBase beside it");
        return;
    }
    // The callbacks hold a handle rather than a bare pointer, so they do nothing once the dialog
    // is gone.
    const Handle<Dialog> self = this;
    screenBase->OnHideStarting.Add([self](bool destroyImmediately) {
        if (self) self->protocol.OnHideStarting(destroyImmediately);
    });
    screenBase->OnTurnedAround.Add([self] {
        if (!self) return;
        // A screen that turns around counts as opened anew: this clears the marks of the hide, and
        // OnEnable announces it to the others again.
        self->OnDisable();
        self->OnEnable();
    });
}

void Dialog::OnEnable() {
    if (screenBase) protocol.OnEnable(*screenBase, needsInfoBar);
}

void Dialog::OnDisable() { protocol.OnDisable(needsInfoBar); }

void Dialog::ClosedByPlayerMsg() {
    protocol.CloseByPlayer();
    if (onDialogClosed) onDialogClosed();
}

void Dialog::RemoveFromStack(bool hide) {
    // Hides first and leaves afterwards, because the start of a hide can push the screen onto the
    // stack.
    if (hide && screenBase) screenBase->Hide(false);
    protocol.LeaveStack();
}

void Dialog::ShowWhenNoDialogs(Component& owner, std::function<void()> action) {
    owner.Start(WaitForNoDialogs(std::move(action)));
}
