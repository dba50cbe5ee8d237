/*
 * Shows a video and hands over its prize, then tells the caller whether it paid. WatchVideo checks
 * that one is ready, asks for consent and starts Watch, which covers the screen and pauses the
 * game until an answer comes or the cover ends. The prize is given inside the port's callback, so
 * it still arrives when the answer is late and the caller has already heard false.
 */
#include "play/videos/RewardedVideo.h"

#include <memory>
#include <optional>

#include "core/net/ConnectivityPollManager.h"
#include "play/launch/GamePause.h"
#include "player/inventory/InventoryManager.h"
#include "ports/Port.h"
#include "ports/RewardedVideoPort.h"
#include "ui/dialogs/ModalDialogsManager.h"
#include "ui/dialogs/WaitingCover.h"

namespace {

constexpr double longestVideo = 180;  // seconds, with the way there and back

// What comes late or twice: the prize counts once, and nobody hears of it again.
Routine Watch(std::string placement, Offer offer, std::function<void(bool)> then, EconomyChange change,
              std::function<void()> alsoStore) {
    // Shared with the port's callback, which may outlive this routine. Empty means no answer yet,
    // which is not the same as false.
    const auto hasPaid = std::make_shared<std::optional<bool>>();
    {
        // Cover and pause end with this block, so `then` runs uncovered and with this pause
        // lifted.
        const WaitingCover cover(longestVideo);
        const GamePause::Scope pause("video");
        RewardedVideoPort& videos = Port<RewardedVideoPort>::Get();
        videos.ShowRewardedVideoAd(placement, videos.GetLocationInGame(), change,
                                   [hasPaid, offer, alsoStore](bool pays) {
                                       // Only a paid answer closes the matter: a false may still
                                       // be followed by a true, which then pays.
                                       if (hasPaid->value_or(false)) return;
                                       if (pays && (!offer.contents.empty() || alsoStore)) Buy(offer, alsoStore);
                                       *hasPaid = pays;
                                   });
        // The answer may have come during the call above, and then there is nothing to wait for.
        if (!*hasPaid) co_await Until([&] { return hasPaid->has_value() || cover.HasEnded(); });
    }
    if (then) then(hasPaid->value_or(false));
}

void TellThatNoneComes() { ModalDialogsManager::Say("adFailed"); }

}  // namespace

bool CanWatchVideo() {
    return ConnectivityPollManager::HasInternet() && Port<RewardedVideoPort>::Get().RewardedAdReady();
}

void WatchVideo(std::string placement, Offer offer, std::function<void(bool)> then, EconomyChange change,
                std::function<void()> alsoStore) {
    if (!CanWatchVideo()) {
        if (ConnectivityPollManager::HasInternetWithErrorDisplay()) TellThatNoneComes();
        if (then) then(false);
        return;
    }
    if (change.empty()) change = ToEconomyChange(offer.contents);
    // Captured by value, because the answer about consent may come after this function has
    // returned.
    Port<RewardedVideoPort>::Get().AskForConsent([=](bool canGoOn) {
        if (canGoOn) {
            // Run by the InventoryManager and not by the caller's object, so a dialog that closes
            // meanwhile doesn't take the routine with it.
            InventoryManager::Instance()->Start(Watch(placement, offer, then, change, alsoStore));
        } else {
            TellThatNoneComes();
            if (then) then(false);
        }
    });
}
