/*
 * Shows the sum of friends' pending requests and unread posts as a number, and hides its own
 * object while that sum is zero. It counts once when created and again after each notice it
 * listens for.
 */
#include "services/news/MessageCenterNotificationsCounter.h"

#include "core/messages/NotificationCenter.h"
#include "ports/FriendsPort.h"
#include "ports/Port.h"
#include "services/news/NewsFeedManager.h"

REGISTER(MessageCenterNotificationsCounter);

void MessageCenterNotificationsCounter::Describe(Class<MessageCenterNotificationsCounter>& c) {
    c.Field("count", &MessageCenterNotificationsCounter::count);
    c.Field("countsNews", &MessageCenterNotificationsCounter::countsNews);
}

void MessageCenterNotificationsCounter::OnCreate() {
    for (const auto type : {NotificationType::UpdateMessageCenter, NotificationType::FB_LoggedOut}) {
        NotificationCenter::AddListener({this, &MessageCenterNotificationsCounter::ShowCount}, type);
    }
    ShowCount();
}

void MessageCenterNotificationsCounter::ShowCount() {
    const NewsFeedManager* feed = NewsFeedManager::Find();
    // Without a feed the requests count alone: 2 requests and 3 unread posts give 5, without the
    // feed 2.
    const int total = Port<FriendsPort>::Get().PendingRequests() + (feed && countsNews ? feed->GetUnreadCount() : 0);
    count->SetText(Text(total));
    Host().SetActive(total > 0);
}
