// What friends ask of each other and give: hearts and tickets. The social network carries them and tells the friend.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "publisher_sdk/vendors/SocialNetwork.h"
#include "social/account/RequestInfo.h"

namespace AppRequests {

// Without ids the network asks whom. So many a day; beyond that the player is told.
void RequestLives(const std::vector<std::string>& ids = {});
void RequestTickets();
bool CanSendLifeRequest();
bool CanSendTicketRequest();
bool CanSendInviteRequest();
void IncrementInviteRequestsSentToday();
void ShowRequestsLimitReached();

// Somebody who thinks better of it hasn't sent anything either.
bool IsSent(const Quorvane::SocialAnswer& answer);

void SendLifeTo(const std::vector<std::string>& ids);

// Gives a friend what they asked for, whatever the day's limits. It names the wish that it answers: where nobody knows
// whether it has arrived it can be sent again, and the friend's game counts it once.
using Done = std::function<void(bool isDone)>;
void Reply(const RequestInfo& wish, const std::string& prefix, const std::string& kind, const Done& then);

}  // namespace AppRequests
