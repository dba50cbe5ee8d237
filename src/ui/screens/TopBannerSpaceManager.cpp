#include "ui/screens/TopBannerSpaceManager.h"

static const Registered<TopBannerSpaceManager> registered("TopBannerSpaceManager");

void TopBannerSpaceManager::SetTopSpaceAvailable(bool isAvailable) {
    _isTopSpaceAvailable = isAvailable;
    if (!isAvailable || waiting.empty()) return;
    const auto post = std::move(waiting.front());
    waiting.pop();
    post();
}
