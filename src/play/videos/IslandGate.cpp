/*
 * Decides whether an island's first level waits behind a video, and remembers the gates that were
 * opened. IsClosed reads that mark from the prefs; OfferVideo asks in a dialog and shows the
 * video. A paid video, or none to be had, sets the mark and selects the level's node on the map.
 */
#include "play/videos/IslandGate.h"

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "engine/base/Text.h"
#include "levels/MapArithmetic.h"
#include "levels/MapProgress.h"
#include "play/videos/RewardedVideo.h"
#include "play/videos/VideoOffers.h"
#include "player/stats/StatsManager.h"
#include "ports/ModalDialogInfo.h"

namespace {

// Opened gates are found again by this exact text, so another one would lose the marks already
// stored.
std::string PassedKey(int levelIndex) { return Text("dgiudsrg4231#$", levelIndex); }

}  // namespace

bool IslandGate::IsClosed(int levelIndex) {
    // Any one failing test leaves the way open, so a player without a video at hand isn't held up.
    return levelIndex > 0 && MapArithmetic::IsLevelAtTheStartOfIsland(levelIndex) &&
           IsVideoOfferOn(VideoOffer::IslandGate) && !HasSeenAdForIslandStartingOnLevel(levelIndex) && CanWatchVideo();
}

// Islands that were reached before there were gates are open.
bool IslandGate::HasSeenAdForIslandStartingOnLevel(int levelIndex) {
    if (QXPrefs::GetInt(PassedKey(levelIndex)) == 1) return true;
    const StatsManager* stats = StatsManager::Find();
    // A best score tells that the level was played before. With index 20, a last unlocked level of
    // 35 opens the gate, while 21 is this very level and needs the mark.
    return stats && stats->GetBestScoreForLevel(levelIndex) > 0 &&
           MapProgress().LastUnlockedLevelNumber() != levelIndex + 1;
}

void IslandGate::OfferVideo(int levelIndex) {
    const auto watch = [levelIndex] {
        const auto then = [levelIndex](bool hasPaid) {
            // Without payment the gate still opens if no further video can be had. Whoever breaks
            // one off while another is ready stays outside.
            if (hasPaid || !CanWatchVideo()) RewardAdGateUnlockForOptInVideo(levelIndex);
        };
        // A video that pays late opens it for the next tap.
        WatchVideo("IslandGate", {.reason = "island gate"}, then, {},
                   [levelIndex] { QXPrefs::SetInt(PassedKey(levelIndex), 1); });
    };
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = "islandGate.title",
                                             .textKey = "islandGate.text",
                                             .okButtonTextKey = "button.watchVideo",
                                             .cancelButtonTextKey = "doYouLikeGameDialog.button.later",
                                             .onOk = watch});
}

void IslandGate::RewardAdGateUnlockForOptInVideo(int levelIndex) {
    // Marked before the notice goes out, so a listener that asks IsClosed again gets false and no
    // second offer.
    QXPrefs::SetInt(PassedKey(levelIndex), 1);
    QXPrefs::Save();
    NotificationCenter::Post(NotificationType::UI_SelectedMapNode,
                             MapArithmetic::GetLeaderBoardIdForLevelIndex(levelIndex));
}
