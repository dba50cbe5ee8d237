/*
 * Sends wishes and gifts to friends through the social network. The public functions choose texts,
 * kind and daily counter; SendRequest insists on a login, covers the screen and reports the
 * outcome; Ask builds the message and sends it. The counter goes up only after a successful
 * sending. Reply goes straight to Ask, without login check, counter or message, and leaves the
 * outcome to its caller.
 */
#include "social/friends/AppRequests.h"

#include <nlohmann/json.hpp>

#include "core/messages/NotificationCenter.h"
#include "core/settings/RemoteValues.h"
#include "core/time/PlayerPrefsUtils.h"
#include "engine/base/Json.h"
#include "ports/AnalyticsPort.h"
#include "ports/ModalDialogInfo.h"
#include "social/account/FacebookHelper.h"
#include "social/account/SocialManager.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/dialogs/WaitingCover.h"
#include "ui/text/Localization.h"

namespace {

bool IsBelowLimit(std::string_view counter, std::string_view limitKey) {
    // With the default limit of 3, counts 0 to 2 pass and 3 is refused.
    return PlayerPrefsUtils::GetTimesDoneTodayForItem(counter) < RemoteValues::Get<int>("Social", limitKey, 3);
}

// The texts go to the friend's screen, drawn by the network: as they are written, not as the game would draw them.
void Ask(const std::string& prefix, const std::string& kind, const std::vector<std::string>& to,
         const AppRequests::Done& then) {
    // The message stands either under the prefix itself or under prefix.text; the title is always
    // under prefix.title.
    std::string message = Localization::Get(Localization::Exists(prefix) ? prefix : prefix + ".text");
    if (message.find('{') != message.npos) message = Format(message, {SocialManager::Name()});
    SocialManager::Instance()->Network().Send(
        {.title = Localization::Get(prefix + ".title"), .message = message, .data = "type=" + kind, .to = to},
        [then](const Quorvane::SocialAnswer& answer) { then(AppRequests::IsSent(answer)); });
}

void SendRequest(const std::string& prefix, const std::string& kind, const std::vector<std::string>& to,
                 const std::function<void()>& onSuccess = {}) {
    FacebookHelper* session = FacebookHelper::Instance();
    if (!session->IsLoggedIn()) return session->ShowFacebookLoginRequired();
    // Shared, because the callback ends up in a std::function, which must be copyable; it also
    // keeps the cover alive until the answer comes.
    const auto cover = to.empty() ? nullptr : std::make_shared<WaitingCover>();  // else the network's own screen shows
    Ask(prefix, kind, to, [=](bool isSent) {
        if (cover) cover->Lift();
        Analytics::Get().SendEvent(isSent ? "Facebook Request Sent" : "Facebook Request Failed", {{"type", kind}});
        ModalDialogsManager::Say(prefix + (isSent ? ".success" : ".failed"));
        if (isSent && onSuccess) onSuccess();
    });
}

std::function<void()> Count(const char* counter) {
    // Only the pointer is captured, and it is used when the answer arrives. The counter's name
    // must live that long, as string literals do.
    return [counter] { PlayerPrefsUtils::IncrementTimesDoneTodayForItem(counter); };
}

}  // namespace

bool AppRequests::IsSent(const Quorvane::SocialAnswer& answer) {
    const Json result = ReadJson(answer.result);
    // An empty error text isn't enough: the result itself may tell of an error or of a player who
    // cancelled. A reply that is no JSON object counts as not sent.
    return answer.error.empty() && result.is_object() && !result.contains("error_code") &&
           !result.contains("cancelled");
}

bool AppRequests::CanSendLifeRequest() { return IsBelowLimit("Lives", "maxLiveRequests"); }
bool AppRequests::CanSendTicketRequest() { return IsBelowLimit("Tickets", "maxTicketRequests"); }
bool AppRequests::CanSendInviteRequest() { return IsBelowLimit("Invites", "maxInviteRequests"); }
void AppRequests::IncrementInviteRequestsSentToday() { Count("Invites")(); }
void AppRequests::ShowRequestsLimitReached() { ModalDialogsManager::Say("requestsLimitReached"); }

void AppRequests::RequestLives(const std::vector<std::string>& ids) {
    if (!CanSendLifeRequest()) return ShowRequestsLimitReached();
    SendRequest("facebook.lifeRequest", "lifedemand", ids, Count("Lives"));
}

void AppRequests::RequestTickets() {
    if (!CanSendTicketRequest()) return ShowRequestsLimitReached();
    SendRequest("facebook.ticketRequest", "ticketdemand", {}, Count("Tickets"));
}

void AppRequests::SendLifeTo(const std::vector<std::string>& ids) {
    // Uses the same counter as RequestLives, so a gift takes one from the day's wishes for lives.
    SendRequest("facebook.lifeGiftRequest", "lifegift", ids, Count("Lives"));
}

void AppRequests::Reply(const RequestInfo& wish, const std::string& prefix, const std::string& kind, const Done& then) {
    // With kind "lifegift" and a wish numbered 42, the friend's game gets
    // "type=lifegift,answers=42".
    Ask(prefix, Text(kind, ",answers=", wish.requestID), {wish.senderID}, then);
}
