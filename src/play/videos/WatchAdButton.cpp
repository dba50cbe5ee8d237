/*
 * Decides whether a button that offers one power-up for a video is seen, and starts that video.
 * The check runs when the component is enabled and again with each item set, and its outcome goes
 * straight to the graphics.
 */
#include "play/videos/WatchAdButton.h"

#include <utility>

#include "play/videos/RewardedVideo.h"
#include "play/videos/VideoOffers.h"
#include "player/inventory/InventoryManager.h"

REGISTER(WatchAdForInGamePowerUpButton);

void WatchAdButtonBase::Describe(Class<WatchAdButtonBase>& c) { c.Field("graphics", &WatchAdButtonBase::graphics); }

void WatchAdButtonBase::SetEnabled(bool isShown) { graphics->SetActive(isShown); }

void WatchAdForInGamePowerUpButton::SetPowerUp(VorlandexInventoryItem item) {
    _item = item;
    SetEnabled(IsOptInEnabled());
}

bool WatchAdForInGamePowerUpButton::IsOptInEnabled() {
    // The draw stands last, so chance is asked only once stock, video and switch have agreed.
    return HasOptInVideoEnabledForPowerup(_item) && InventoryManager::Instance()->GetItemCount(_item) == 0 &&
           CanWatchVideo() && IsVideoOfferOn(VideoOffer::PowerUps) && DrawVideoOffer(VideoOffer::PowerUps);
}

void WatchAdForInGamePowerUpButton::Watch(std::function<void(bool)> then) {
    WatchVideo("InGamePowerUp", {.reason = "power-up for a video", .contents = {{_item, 1}}}, std::move(then));
}
