/*
 * Turns a trouble into the keys of its title and text and posts a dialog with them.
 */
#include "social/match/MatchTrouble.h"

#include "core/messages/NotificationCenter.h"
#include "engine/base/Text.h"
#include "ports/ModalDialogInfo.h"
#include "ui/text/Localization.h"

void Tell(MatchTrouble trouble, const std::string& about, const std::function<void()>& onClose) {
    // In the order of MatchTrouble, whose value is the index: TooLateToJoin is 2 and gives
    // multiplayer.otherPlayerGotBoredWaiting.
    static constexpr std::string_view keys[] = {"otherForfeit",  "youForfeit", "otherPlayerGotBoredWaiting",
                                                "roomDestroyed", "error",      "differentLanguagesError"};
    const std::string key = Text("multiplayer.", keys[static_cast<int>(trouble)]);
    const std::string text = Format(Localization::Get(key + ".text"), {about});
    NotificationCenter::Post(
        NotificationType::UI_ShowModalDialog,
        ModalDialogInfo{.titleKey = key + ".title", .textKey = text, .onOk = onClose, .onCancel = onClose});
}

// JoiningRoomTimeout, for instance, puts a 3 into the text.
void Tell(MatchError error) { Tell(MatchTrouble::ConnectionError, Text(static_cast<int>(error))); }
