// What the game server remembers of the player's way, joined with what this device knows. Nothing is ever lowered.
#include <algorithm>

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "levels/MapArithmetic.h"
#include "map/MapScene.h"
#include "map/MapViewManager.h"
#include "play/features/WindowsManager.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "ports/Port.h"
#include "ports/ScorePort.h"
#include "ports/SocialPort.h"
#include "ui/dialogs/ModalDialogsManager.h"

namespace {

constexpr const char* invitedKey = "FbInviteExcludeIds";
constexpr const char* joinedKey = "Jq!frnd*won";  // whoever was counted once is never counted again

// Ids are cleaned of empty entries on reading, which keeps an empty facebookId from ever counting
// as invited.
std::vector<std::string> ReadIds(const char* key) {
    std::vector<std::string> ids = RemoteValues::Split(QXPrefs::GetString(key));
    std::erase(ids, "");
    return ids;
}

// Writes the form that ReadIds takes apart again: three ids become "a,b,c", and an empty list
// becomes an empty string.
std::string JoinIds(const std::vector<std::string>& ids) {
    std::string list;
    for (const std::string& id : ids) list += (list.empty() ? "" : ",") + id;
    return list;
}

// Turns a map node into the zero-based index by which the cached stars are kept; level number 1 is
// index 0.
int LevelIndexOf(int node) { return MapArithmetic::GetLevelNumberForMapNodeIndex(node) - 1; }

}  // namespace

void MapViewManager::OnConnectivityChange(const Notification& note) {
    if (note.Get<bool>()) return QueryServer();
    // Losing the connection asks nothing and just marks the sync as failed, which also lets a
    // waiting error message appear.
    hasSyncFailed = true;
}

void MapViewManager::QueryServer() {
    hasSyncFailed = !ConnectivityPollManager::HasInternet();
    // Offline, the map is filled with the friends remembered from the last joined status.
    if (hasSyncFailed) return Meet(progress.CachedStatus().friends);
    // Counted up here and down again when the reply arrives, before it is read, so that an
    // unreadable reply does not leave the indicator running.
    StartSyncIndicator();
    const Handle<MapViewManager> self = *this;
    Port<SocialPort>::Get().LoadMapStatus([self](const std::string& reply) {
        // The manager may be destroyed while the request is under way; the reply then has no one
        // to go to.
        if (!self) return;
        self->StopSyncIndicator();
        self->OnMapResponse(reply);
    });
}

void MapViewManager::OnMapResponse(const std::string& reply) {
    const auto server = MapStatusData::Read(reply);
    // Set before the message is queued below, since the queued step reads this flag when its turn
    // comes.
    hasSyncFailed = !server;
    // A reply that is neither empty nor begins with a brace is taken for a page of text. It is
    // reported at once, while the player hears of it after a level.
    if (const std::string_view page = Trimmed(reply); !page.empty() && !page.starts_with('{')) {
        Analytics::Get().SendEvent("Server error", {{"error", reply}});
        const auto tell = [self = Handle(this)] {
            // By the time this step runs a later query may have succeeded; it then shows nothing
            // and returns false.
            if (!self || !self->hasSyncFailed) return false;
            ModalDialogsManager::Say("serverError");
            return true;
        };
        if (WindowsManager* windows = WindowsManager::Find())
            windows->AddStepAfterLevel(tell, Urgency::News, "server error");
    }
    // JoinWithServer caches and submits, so it must not run without a readable answer; the order
    // of the two tests sees to that.
    if (!server || !JoinWithServer(*server)) return;
    const int before = progress.LastUnlockedNodeIndex();
    TakeOver(*server);
    // The scene may not be loaded; the progress is kept all the same, and the notification goes
    // out either way.
    if (view) view->ShowProgress(progress.LastUnlockedNodeIndex() != before);
    NotificationCenter::Post(NotificationType::RefreshMapNodes);
}

// False where the server knows less of the way than this device: then it is told, and its answer put aside.
bool MapViewManager::JoinWithServer(const MapStatusData& server) {
    StatsManager* stats = StatsManager::Instance();
    // Reads the score at the moment of the call, so comparison and submission work from the same
    // source.
    const auto best = [stats](int node) { return stats->GetBestScoreForLeaderBoard(node); };
    const ServerAnswer answer = CompareWithServer(server, progress.CachedStatus(), best);
    ScorePort& scores = Port<ScorePort>::Get();
    for (const int node : answer.nodesToSubmit) scores.SaveOfflineScore(node, best(node));
    // One push after the loop sends all the scores saved in it; with none to submit, the server is
    // not bothered.
    if (!answer.nodesToSubmit.empty()) scores.PushOfflineScoresToServer();
    // Happens for a stale answer too, so the cached status holds the joined result even though
    // TakeOver is skipped.
    progress.CacheStatus(answer.joined);
    return !answer.isStale;
}

void MapViewManager::TakeOver(const MapStatusData& status) {
    // Lives to the end of the method, so scores, stars, progress and the friends' reward fall
    // under one transaction.
    Preferences::Transaction together;
    StatsManager* stats = StatsManager::Instance();
    // Bounded by the shorter side: a server with 300 scores and a build with 251 nodes gives 251
    // rounds.
    const int count = std::min(static_cast<int>(status.myScores.size()), GameConstants::NUM_OF_NODES());
    for (int node = 0; node < count; ++node) {
        const int score = status.myScores[static_cast<std::size_t>(node)];
        // Storing the score comes first in the test, so the gate, which is no level, still
        // receives it. The stars are worked out anew just where a level's score was taken.
        if (!stats->SetBestScoreForLeaderBoard(node, score) || !MapArithmetic::IsMapNodeALevel(node)) continue;
        stats->ResetCachedStarsForLevel(LevelIndexOf(node));
        stats->CalculateCachedStarsForLevelWithScore(LevelIndexOf(node), score);
    }
    if (count == MapArithmetic::GATE_NODE_INDEX) OpenGate();
    // Entries beyond the gate include the gate itself, which must not count as a level: with the
    // gate at index 50, 60 entries are 59 levels.
    const int completed = count > MapArithmetic::GATE_NODE_INDEX ? count - 1 : count;
    // Progress moves forward only: an equal or smaller count leaves the next level and current map
    // alone.
    if (completed > stats->NumOfLevelsCompleted()) {
        // Goes out before the lines below, because FurthestNode works from the completed count.
        NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, completed);
        progress.UnlockUpTo(FurthestNode());
        progress.SetNextLevelNodeIndexToPlay(FurthestNode());
        progress.SetCurrentMapNumber(MapArithmetic::GetMapForLevelIndex(LevelIndexOf(FurthestNode())));  // from now on
    }
    Meet(status.friends);
    // Meet has just filled the list with the server's friends, so these are the ones counted.
    CountJoinedFriends(friends);
}

void MapViewManager::Meet(const std::vector<FriendMapPosition>& known) {
    friends = known;
    for (const FriendMapPosition& each : friends) {
        if (!each.facebookId.empty()) Port<SocialPort>::Get().MapFacebookIdToServerId(each.facebookId, each.id);
    }
}

// An invited friend who plays is no longer to be invited, and counts once for the reward.
void MapViewManager::CountJoinedFriends(const std::vector<FriendMapPosition>& known) {
    std::vector<std::string> invited = ReadIds(invitedKey);
    std::vector<std::string> joined = ReadIds(joinedKey);
    std::vector<std::string> newcomers;
    for (const FriendMapPosition& each : known) {
        const bool isNew = std::ranges::find(joined, each.facebookId) == joined.end();
        // An id already joined is skipped before the erase, and an id not invited erases nothing,
        // so neither brings a reward. The erase also keeps a repeated friend from counting twice.
        if (isNew && std::erase(invited, each.facebookId) > 0) newcomers.push_back(each.facebookId);
    }
    // Without newcomers neither list has changed, so nothing is written.
    if (newcomers.empty()) return;
    joined.insert(joined.end(), newcomers.begin(), newcomers.end());
    const Preferences::Transaction together;  // with what the player gets for them
    QXPrefs::SetString(invitedKey, JoinIds(invited));
    QXPrefs::SetString(joinedKey, JoinIds(joined));
    NotificationCenter::Post(NotificationType::ShowNewFriendsJoinedReward, newcomers);
}

void MapViewManager::ResetForNewPlayer() {
    progress.ResetForNewPlayer();
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, 0);
    isPlayingRandomLevel = false;
    friends.clear();
    if (!view || !view->IsRunning()) return;
    // Matches the scene to the reset progress first, so that ShowProgress below speaks to the map
    // that is now current.
    LoadCurrentMap();
    view->ShowProgress(true);
}
