// Banners share the space at the top of the screen: who finds it taken leaves its message here, and it is posted again
// when the space is free.
#pragma once

#include <functional>
#include <queue>

#include "core/SingleInstance.h"
#include "core/messages/NotificationCenter.h"

class TopBannerSpaceManager : public SingleInstance<TopBannerSpaceManager> {
  public:
    bool IsTopSpaceAvailable() const { return _isTopSpaceAvailable; }
    void SetTopSpaceAvailable(bool isAvailable);

    void QueueForLater(NotificationType type) {
        waiting.push([type] { NotificationCenter::Post(type); });
    }
    template <class Payload>
    void QueueForLater(NotificationType type, const Payload& payload) {
        waiting.push([type, payload] { NotificationCenter::Post(type, payload); });
    }

  private:
    bool _isTopSpaceAvailable = true;
    std::queue<std::function<void()>> waiting;
};
