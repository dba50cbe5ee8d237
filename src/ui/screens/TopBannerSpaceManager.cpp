/*
 * Takes the oldest message out of the queue before posting it, since a listener may change the
 * queue.
 */
#include "ui/screens/TopBannerSpaceManager.h"

#include <utility>

REGISTER(TopBannerSpaceManager);

void TopBannerSpaceManager::SetTopSpaceAvailable(bool isAvailable) {
    isTopSpaceAvailable = isAvailable;
    if (!isAvailable || messages.empty()) return;
    const std::function<void()> post = std::move(messages.front());
    messages.pop_front();
    post();
}
