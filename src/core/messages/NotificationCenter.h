// Announcements between components. Post returns when every listener of the type has run, in the order of
// subscription. Main thread only.
//
//     NotificationCenter::AddListener({this, &ScoreLabel::OnUpdatedScore}, NotificationType::UpdatedScore);
//     void ScoreLabel::OnUpdatedScore(const Notification& note) { Show(note.Get<int>()); }
#pragma once

#include "core/messages/Listener.h"

namespace NotificationCenter {

// Adding twice means hearing twice.
void AddListener(const Listener& listener, NotificationType type);
// Removes the last equal one. A delivery under way still reaches it.
void RemoveListener(const Listener& listener, NotificationType type);
bool IsAlreadyRegistered(const Listener& listener, NotificationType type);

// For the destructor of a plain receiver: ends all its subscriptions, also in deliveries under way.
// Those of components end by themselves.
void RemoveReceiver(const void* receiver);

// Whoever subscribes meanwhile hears the next message. A listener that fails is logged.
void Post(const Notification& note);
inline void Post(NotificationType type) { Post(Notification(type)); }
template <class Payload>
void Post(NotificationType type, const Payload& payload) {
    Post(Notification(type, payload));
}

// Tells every message with its content in the log, to follow the order of events.
inline bool logsPosts = false;

}  // namespace NotificationCenter
