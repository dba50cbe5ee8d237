/*
 * Keeps one dialog in view per opening. OnEnable posts DialogOpened, the other listeners hide, and
 * OnHideStarting puts them on their stack and subscribes them to DialogClosed. A close by the
 * player posts that message, and the screen on top of each stack leaves it and comes back. The
 * order of subscriptions has to follow the order of the stack.
 */
#include "ui/screens/DialogProtocol.h"

#include <algorithm>

#include "core/App.h"
#include "core/messages/NotificationCenter.h"
#include "engine/base/Log.h"

namespace {

// At most one subscription, at the end: those who wait hear of a close in the order in which they were stacked.
void Renew(const Listener& listener, NotificationType type) {
    // With A and B waiting, B on top, A must hear of a close first and find that it isn't the top.
    // If B heard first it would leave the stack, A would then be the top, and both would come
    // back.
    NotificationCenter::RemoveListener(listener, type);
    NotificationCenter::AddListener(listener, type);
}

}  // namespace

ScreenStack& ScreenStack::Older() {
    static ScreenStack stack;
    return stack;
}

ScreenStack& ScreenStack::Newer() {
    static ScreenStack stack;
    return stack;
}

void ScreenStack::ForgetDestroyed() {
    const auto isGone = [](const Handle<ScreenBase>& screen) { return !screen; };
    // Waiting screens may be destroyed from elsewhere; Count and Top drop them first, so an empty
    // handle is neither counted nor taken for the top.
    if (std::erase_if(waiting, isGone) > 0) Log::Error("There was a null in the Stack.");
}

int ScreenStack::Count() {
    ForgetDestroyed();
    return static_cast<int>(waiting.size()) + (current ? 1 : 0);
}

ScreenBase* ScreenStack::Top() {
    ForgetDestroyed();
    return waiting.empty() ? nullptr : waiting.back().Get();
}

bool ScreenStack::Holds(const ScreenBase& screen) const {
    return std::ranges::any_of(waiting, [&screen](const auto& other) { return other.Get() == &screen; });
}

bool ScreenStack::Remove(const ScreenBase& screen) {
    return std::erase_if(waiting, [&screen](const auto& other) { return other.Get() == &screen; }) > 0;
}

// Current stays as it is, so Count can still be 1 afterwards.
void ScreenStack::Reset() { waiting.clear(); }

DialogProtocol::~DialogProtocol() {
    // The subscriptions hold a pointer to this object and must not outlive it.
    if (!App::isQuitting) NotificationCenter::RemoveReceiver(this);
}

void DialogProtocol::OnEnable(ScreenBase& ownScreen, bool needsInfoBar) {
    screen = ownScreen;
    // Set before the message, so that the screens it hides no longer find themselves as the
    // current one when they are disabled.
    stack.current = ownScreen;
    isClosedByPlayer = false;
    isHidingInProgress = false;
    NotificationCenter::Post(NotificationType::DialogOpened, &identity);
    Renew({this, &DialogProtocol::OnOtherDialogOpened}, NotificationType::DialogOpened);
    if (needsInfoBar) NotificationCenter::Post(NotificationType::ShowInfoBar);
    // A screen that opens while it waits, by whatever way, must not be called back a second time.
    if (stack.Holds(ownScreen)) LeaveStack();
}

void DialogProtocol::OnDisable(bool needsInfoBar) {
    if (App::isQuitting) return;
    // A later dialog may have taken the place already, and its entry must stay.
    if (stack.current == screen) stack.current = {};
    NotificationCenter::RemoveListener({this, &DialogProtocol::OnOtherDialogOpened}, NotificationType::DialogOpened);
    isHidingInProgress = false;
    if (needsInfoBar) NotificationCenter::Post(NotificationType::HideInfoBar);
}

void DialogProtocol::OnHideStarting(bool destroyImmediately) {
    // A hide can be asked for again while it runs; a second pass would push the screen or post the
    // message twice.
    if (std::exchange(isHidingInProgress, true)) return;
    if (std::exchange(isClosedByPlayer, false)) {
        NotificationCenter::Post(NotificationType::DialogClosed, &identity);
    } else if (screen) {
        // One that was waiting already still has its subscription, so just its place in the stack
        // is renewed by the push below.
        if (!stack.Remove(*screen)) {
            Renew({this, &DialogProtocol::OnOtherDialogClosed}, NotificationType::DialogClosed);
        }
        if (!destroyImmediately) stack.Push(*screen);
    }
    // After the message above: a screen that returns meanwhile may still tell this one, which is hiding anyway.
    NotificationCenter::RemoveListener({this, &DialogProtocol::OnOtherDialogOpened}, NotificationType::DialogOpened);
}

// Below another one, or making room for it, it uncovers nobody; and it won't come back.
void DialogProtocol::CloseByPlayer() {
    if (isHidingInProgress || (screen && stack.Holds(*screen))) {
        // Set before Hide, so that OnHideStarting returns at once: no DialogClosed is posted and
        // the screen isn't pushed again.
        isHidingInProgress = true;
        LeaveStack();
    } else {
        isClosedByPlayer = true;
    }
    if (screen) screen->Hide(false);
}

void DialogProtocol::LeaveStack() {
    if (screen) stack.Remove(*screen);
    NotificationCenter::RemoveListener({this, &DialogProtocol::OnOtherDialogClosed}, NotificationType::DialogClosed);
}

void DialogProtocol::OnOtherDialogOpened(const Notification& note) {
    const bool isOwn = note.Get<Component*>() == &identity;
    // The message comes back to its sender as well if that is still subscribed. A screen marked as
    // closed by the player is left to its own hide.
    if (!isOwn && !isClosedByPlayer && screen) screen->Hide(false);
}

void DialogProtocol::OnOtherDialogClosed(const Notification& note) {
    if (!screen || note.Get<Component*>() == &identity || stack.Top() != screen.Get()) return;
    // Leaves before it comes back, so that it no longer stands among those who wait when it opens.
    LeaveStack();
    screen->ComeBack();
}
