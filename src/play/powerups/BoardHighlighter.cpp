/*
 * Shows or hides the ScreenBase on its own object as HighlightBoard messages ask, and hides it
 * when the game is lost.
 */
#include "play/powerups/BoardHighlighter.h"

#include "core/messages/NotificationCenter.h"

REGISTER(BoardHighlighter);

void BoardHighlighter::OnCreate() {
    using enum NotificationType;
    NotificationCenter::AddListener({this, &BoardHighlighter::OnHighlightBoard}, HighlightBoard);
    NotificationCenter::AddListener({this, &BoardHighlighter::OnGameLost}, GameLost);
    Host().SetActive(false);
}

void BoardHighlighter::OnHighlightBoard(const Notification& note) { Show(note.Get<bool>()); }

void BoardHighlighter::Show(bool isOn) {
    auto* screen = Host().Get<ScreenBase>();
    if (isOn) {
        // Hiding, unlike showing, first checks for an active object, so a lost game without a
        // highlight changes nothing.
        screen->Show();
    } else if (Host().IsActive()) {
        screen->Hide(false);
    }
}
