/*
 * Asks the inbox for its pending letters about hearts at creation and again on a change of the
 * inbox or a logout, so no number is kept here that could grow stale.
 */
#include "social/friends/LivesRequestsCounter.h"

#include "core/messages/NotificationCenter.h"

REGISTER(LivesRequestsCounter);

void LivesRequestsCounter::Describe(Class<LivesRequestsCounter>& c) {
    c.Field("envelope", &LivesRequestsCounter::envelope);
    c.Field("count", &LivesRequestsCounter::count);
    c.Handler("OpenInbox", &LivesRequestsCounter::OpenInbox);
}

void LivesRequestsCounter::OnCreate() {
    for (const auto type : {NotificationType::UpdateMessageCenter, NotificationType::FB_LoggedOut}) {
        NotificationCenter::AddListener({this, &LivesRequestsCounter::ShowCount}, type);
    }
    ShowCount();
}

void LivesRequestsCounter::ShowCount() {
    const MessageCenter* inbox = MessageCenter::Find();
    // Without an inbox the number is 0, which empties the text and hides the envelope.
    const int lives = inbox ? inbox->PendingLives() : 0;
    count->SetText(lives > 0 ? Text(lives) : "");
    envelope->SetActive(lives > 0);
}
