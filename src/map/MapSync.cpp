/*
 * Asks the game server how far the player has come and merges the answer into progress, scores and
 * stars. Login, logout and a regained connection lead to QueryServer, whose reply OnMapResponse
 * reads, compares with this device, takes over and then shows on the map. An answer the comparison
 * calls stale changes nothing there beyond the cached status. hasSyncFailed ties the parts
 * together: the retry and the waiting error message both look at it again before they act.
 */
#include "map/MapSync.h"

#include <algorithm>

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Text.h"
#include "levels/MapArithmetic.h"
#include "map/MapViewManager.h"
#include "play/features/WindowsManager.h"
#include "player/stats/StatsManager.h"
#include "ports/AnalyticsPort.h"
#include "ports/Port.h"
#include "ports/ScorePort.h"
#include "ports/SocialPort.h"
#include "ui/dialogs/ModalDialogsManager.h"

REGISTER(MapSync);

namespace {

constexpr const char* invitedKey = "FbInviteExcludeIds";
constexpr const char* joinedKey = "Jq!frnd*won";  // whoever was counted once is never counted again

// Empty pieces are dropped, so a friend who comes without a facebookId can match nothing in either
// list.
std::vector<std::string> ReadIds(const char* key) {
    std::vector<std::string> ids = RemoteValues::Split(QXPrefs::GetString(key));
    std::erase(ids, "");
    return ids;
}

// The comma goes in front of an id once the list has content: "a" and "b" give "a,b", and no ids
// give an empty string.
std::string JoinIds(const std::vector<std::string>& ids) {
    std::string list;
    for (const std::string& id : ids) list += (list.empty() ? "" : ",") + id;
    return list;
}

int LevelIndexOf(int node) { return MapArithmetic::GetLevelNumberForMapNodeIndex(node) - 1; }

// False where the server knows less of the way than this device: then it is told, and its answer put aside.
bool JoinWithServer(const MapStatusData& server, MapProgress& progress) {
    StatsManager* stats = StatsManager::Instance();
    const auto best = [stats](int node) { return stats->GetBestScoreForLeaderBoard(node); };
    const ServerAnswer answer = CompareWithServer(server, progress.CachedStatus(), best);
    ScorePort& scores = Port<ScorePort>::Get();
    // The scores are all stored first and then pushed together, so one push covers every node the
    // server lacks.
    for (const int node : answer.nodesToSubmit) scores.SaveOfflineScore(node, best(node));
    if (!answer.nodesToSubmit.empty()) scores.PushOfflineScoresToServer();
    // The joined status is kept even when the answer is stale, so the next comparison and the
    // friends shown offline start from it.
    progress.CacheStatus(answer.joined);
    return !answer.isStale;
}

void TakeOver(const std::vector<int>& scores, MapViewManager& maps) {
    const Preferences::Transaction together;
    StatsManager* stats = StatsManager::Instance();
    // The server may list more nodes than this build has; the surplus is left out.
    const int count = std::min(static_cast<int>(scores.size()), GameConstants::NUM_OF_NODES());
    for (int node = 0; node < count; ++node) {
        const int score = scores[static_cast<std::size_t>(node)];
        // The score is stored before the node is tested, so the gate gets its score too but no
        // stars. Where the score was not taken, the stars stay as they are.
        if (!stats->SetBestScoreForLeaderBoard(node, score) || !MapArithmetic::IsMapNodeALevel(node)) continue;
        stats->ResetCachedStarsForLevel(LevelIndexOf(node));
        stats->CalculateCachedStarsForLevelWithScore(LevelIndexOf(node), score);
    }
    // Exactly as many scores as the gate's index means that all nodes before the gate are done and
    // the gate itself is missing.
    if (count == MapArithmetic::GATE_NODE_INDEX) maps.OpenGate();
    // The gate takes up one entry without being a level. With the gate at index 50, 50 scores mean
    // 50 levels, 51 still mean 50, and 52 mean 51.
    const int completed = count > MapArithmetic::GATE_NODE_INDEX ? count - 1 : count;
    if (completed <= stats->NumOfLevelsCompleted()) return;
    // FurthestNode reads the completed count from StatsManager, so the new count is announced
    // before it is asked.
    NotificationCenter::Post(NotificationType::NumOfLevelsCompleted, completed);
    const int furthest = maps.FurthestNode();
    maps.Progress().UnlockUpTo(furthest);
    maps.Progress().SetNextLevelNodeIndexToPlay(furthest);
    maps.Progress().SetCurrentMapNumber(MapArithmetic::GetMapForLevelIndex(LevelIndexOf(furthest)));  // from now on
}

// An invited friend who plays is no longer to be invited, and counts once for the reward.
void CountJoinedFriends(const std::vector<FriendMapPosition>& known) {
    std::vector<std::string> invited = ReadIds(invitedKey);
    std::vector<std::string> joined = ReadIds(joinedKey);
    std::vector<std::string> newcomers;
    for (const FriendMapPosition& each : known) {
        const bool isNew = std::ranges::find(joined, each.facebookId) == joined.end();
        // Erasing takes the id out of the invited list, so a friend listed twice counts once. With
        // a and b invited, b already joined and both known, a alone is new: b stays invited, and
        // joined becomes "b,a".
        if (isNew && std::erase(invited, each.facebookId) > 0) newcomers.push_back(each.facebookId);
    }
    if (newcomers.empty()) return;
    joined.insert(joined.end(), newcomers.begin(), newcomers.end());
    const Preferences::Transaction together;  // with what the player gets for them
    QXPrefs::SetString(invitedKey, JoinIds(invited));
    QXPrefs::SetString(joinedKey, JoinIds(joined));
    NotificationCenter::Post(NotificationType::ShowNewFriendsJoinedReward, newcomers);
}

}  // namespace

void MapSync::OnBegin() {
    using enum NotificationType;
    for (const auto type : {FB_LoggedIn, FB_LoggedOut}) {
        NotificationCenter::AddListener({this, &MapSync::QueryServer}, type);
    }
    NotificationCenter::AddListener({this, &MapSync::OnConnectivityChange}, ConnectivityChange);
}

void MapSync::OnConnectivityChange(const Notification& note) {
    if (note.Get<bool>()) return QueryServer();
    hasSyncFailed = true;
}

void MapSync::QueryServer() {
    MapViewManager& maps = *MapViewManager::Instance();
    hasSyncFailed = !ConnectivityPollManager::HasInternet();
    // Without a connection the friends from the last cached status stand in for an answer.
    if (hasSyncFailed) return maps.Meet(maps.Progress().CachedStatus().friends);
    StartSyncIndicator();
    // The reply may come after this object is gone; the handle then turns empty and the reply is
    // dropped.
    Port<SocialPort>::Get().LoadMapStatus([self = Handle(this)](const std::string& reply) {
        if (!self) return;
        self->StopSyncIndicator();
        self->OnMapResponse(reply);
    });
}

void MapSync::OnMapResponse(const std::string& reply) {
    const auto server = MapStatusData::Read(reply);
    hasSyncFailed = !server;
    if (!server) {
        // One wait at a time: failures during a running wait start no second one.
        if (!nextTry.IsRunning()) nextTry = Start(TryAgainLater());
        return TellOfError(reply);
    }
    MapViewManager& maps = *MapViewManager::Instance();
    if (!JoinWithServer(*server, maps.Progress())) return;
    // Taken before TakeOver, which may unlock nodes, so that the comparison below tells whether
    // the player moved.
    const int before = maps.Progress().LastUnlockedNodeIndex();
    TakeOver(server->myScores, maps);
    maps.Meet(server->friends);
    CountJoinedFriends(server->friends);
    maps.ShowChanges(maps.Progress().LastUnlockedNodeIndex() != before);
    NotificationCenter::Post(NotificationType::RefreshMapNodes);
}

// Who has just logged in may have come much further elsewhere.
Routine MapSync::TryAgainLater() {
    co_await RealSeconds(60);
    // Another query may have succeeded within the minute, or the connection may be lost; in both
    // cases nothing is asked.
    if (hasSyncFailed && ConnectivityPollManager::HasInternet()) QueryServer();
}

// Some server has sent a page for people to read. The player hears of it on the map, if it is still true.
void MapSync::TellOfError(const std::string& reply) {
    const std::string_view page = Trimmed(reply);
    // An empty reply or one that begins like JSON holds nothing for people to read, so it is
    // neither reported nor shown.
    if (page.empty() || page.starts_with('{')) return;
    Analytics::Get().SendEvent("Server error", {{"error", reply}});
    const auto tell = [self = Handle(this)] {
        if (!self || !self->hasSyncFailed) return false;
        ModalDialogsManager::Say("serverError");
        return true;
    };
    if (WindowsManager* windows = WindowsManager::Find()) {
        windows->AddStepAfterLevel(tell, Urgency::News, "server error");
    }
}
