/*
 * Sends invitations through the network and keeps a list in the preferences of who was asked. Send
 * needs a login and hands the network's answer to Take. Take either tells of the failure or finds
 * out who was invited, stores them, counts the request for the day and reports it. The list is
 * kept as ids with commas between them, and GetAlreadyInvitedIds rewrites it in the network's
 * form.
 */
#include "social/friends/Invitations.h"

#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Json.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "social/account/FacebookHelper.h"
#include "social/account/SocialManager.h"
#include "social/friends/AppRequests.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/text/Localization.h"

namespace {

// 12 and 34 become 12,34, or '12','34' with a quote. No ids give an empty text.
std::string Join(const std::vector<std::string>& ids, std::string_view quote = {}) {
    std::string list;
    for (const std::string& id : ids) list += Text(list.empty() ? "" : ",", quote, id, quote);
    return list;
}

// The network names them in a list, or a single one as it is.
std::vector<std::string> InvitedIn(const Json& result, const std::vector<std::string>& asked) {
    const auto to = result.find("to");
    // If the answer names nobody, those who were asked count as invited. That is an empty list
    // when the choice was left to the network.
    if (to == result.end()) return asked;
    // An id may come as a string or as a bare number. Reading a number as a string would throw, so
    // whatever isn't a string is turned into text.
    const auto idOf = [](const Json& one) { return one.is_string() ? one.get<std::string>() : JsonText(one); };
    if (!to->is_array()) return {idOf(*to)};
    std::vector<std::string> ids;
    for (const Json& one : *to) ids.push_back(idOf(one));
    return ids;
}

// Who plays already can't be won for the game any more.
void Remember(const std::vector<std::string>& invited) {
    std::string known = QXPrefs::GetString(Invitations::invitedKey);
    for (const std::string& id : invited) {
        // Having a server id is the sign of someone who plays already, so such a friend is left
        // off the list. Otherwise "12" and a new 34 become "12,34".
        if (!FacebookHelper::Instance()->GetServerIdFromFacebookId(id).empty()) continue;
        known += (known.empty() ? "" : ",") + id;
    }
    QXPrefs::SetString(Invitations::invitedKey, known);
    QXPrefs::Save();
}

void SayThatItFailed(const std::string& reason) {
    const std::string text = reason.empty() ? "facebook.lifeRequest.failed.text"  // the player thought better of it
                                            : Format(Localization::Get("inviteFriendsError.error"), {reason});
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "inviteFriendsError.title", .textKey = text});
}

void Take(const Quorvane::SocialAnswer& answer, const std::vector<std::string>& asked) {
    // Only a request that was sent is read any further; a failed one changes neither the stored
    // list nor the day's count.
    if (!AppRequests::IsSent(answer)) return SayThatItFailed(answer.error);
    const std::vector<std::string> invited = InvitedIn(ParseJson(answer.result), asked);
    Remember(invited);
    AppRequests::IncrementInviteRequestsSentToday();
    Analytics::Get().SendAttributionEvent("fbInvite", {{"friends", Join(invited)}});
    ModalDialogsManager::Say("inviteFriendsSuccessful");
}

}  // namespace

std::string Invitations::GetAlreadyInvitedIds() {
    const std::string invited = QXPrefs::GetString(invitedKey);
    // With nobody invited the text is empty, not a pair of brackets.
    return invited.empty() ? "" : Text("[", Join(RemoteValues::Split(invited), "'"), "]");
}

void Invitations::Send(const std::vector<std::string>& ids) {
    FacebookHelper* session = FacebookHelper::Instance();
    // Nothing is sent after the login prompt by itself: the ids aren't kept, so the invitation has
    // to be started again.
    if (!session->IsLoggedIn()) return session->ShowFacebookLoginRequired();
    // The callback holds its own copy of the ids, because the answer comes later and Take may have
    // to fall back on them.
    SocialManager::Instance()->Network().Send({.title = Localization::Get("invite.title"),
                                               .message = Localization::Get("invite.text"),
                                               .data = "invite",
                                               .to = ids},
                                              [ids](const Quorvane::SocialAnswer& answer) { Take(answer, ids); });
}
