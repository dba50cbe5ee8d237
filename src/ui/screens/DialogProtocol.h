// How screens make room for each other. Whatever opens hides all others, which wait on the stack of their
// generation; when the player closes something, the top of each stack comes back.
#pragma once

#include <vector>

#include "engine/object/Handle.h"
#include "ui/screens/ScreenBase.h"

class Notification;

// Screens of the older generation lie under those of the newer; each keeps to itself.
class ScreenStack {
  public:
    static ScreenStack& Older();
    static ScreenStack& Newer();
    static bool IsAnyOpen() { return Older().Count() + Newer().Count() > 0; }

    Handle<ScreenBase> current;

    // Open ones: those that wait and the current one.
    int Count();
    ScreenBase* Top();
    bool Holds(const ScreenBase& screen) const;
    bool Remove(const ScreenBase& screen);
    void Push(ScreenBase& screen) { waiting.push_back(screen); }
    // Forgets all; none of them comes back by itself.
    void Reset();

  private:
    void ForgetDestroyed();
    std::vector<Handle<ScreenBase>> waiting;  // the top is last
};

// One screen's part in it. The owner passes on its own steps.
class DialogProtocol {
  public:
    // `identity` travels with the messages DialogOpened and DialogClosed.
    DialogProtocol(ScreenStack& ownStack, Component& ownIdentity) : stack(ownStack), identity(ownIdentity) {}
    ~DialogProtocol();
    DialogProtocol(const DialogProtocol&) = delete;
    DialogProtocol& operator=(const DialogProtocol&) = delete;

    void OnEnable(ScreenBase& ownScreen, bool needsInfoBar);
    void OnDisable(bool needsInfoBar);
    void OnHideStarting(bool destroyImmediately);

    void CloseByPlayer();  // then hides; whoever waits comes back
    void MarkClosedByPlayer() { isClosedByPlayer = true; }
    void LeaveStack();  // will not come back by itself

  private:
    void OnOtherDialogOpened(const Notification& note);
    void OnOtherDialogClosed(const Notification& note);

    ScreenStack& stack;
    Component& identity;
    Handle<ScreenBase> screen;
    bool isClosedByPlayer = false;
    bool isHidingInProgress = false;
};
