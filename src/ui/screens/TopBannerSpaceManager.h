// Who may write across the top of the screen. Whoever shows a banner there takes the space; what comes meanwhile is
// queued, and posted when the space is free again, one message each time.
#pragma once

#include <deque>
#include <functional>

#include "core/SingleInstance.h"
#include "core/messages/NotificationCenter.h"

class TopBannerSpaceManager : public SingleInstance<TopBannerSpaceManager> {
  public:
    bool IsTopSpaceAvailable() const { return isTopSpaceAvailable; }
    void SetTopSpaceAvailable(bool isAvailable);

    // Keeps a copy of what the message carries.
    template <class Payload>
    void QueueForLater(NotificationType type, Payload payload) {
        messages.push_back([type, payload = std::move(payload)] { NotificationCenter::Post(type, payload); });
    }
    void QueueForLater(NotificationType type) {
        messages.push_back([type] { NotificationCenter::Post(type); });
    }

  private:
    bool isTopSpaceAvailable = true;
    std::deque<std::function<void()>> messages;
};
