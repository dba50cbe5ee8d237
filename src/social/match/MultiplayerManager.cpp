#include "social/match/MultiplayerManager.h"

#include <algorithm>

#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "player/stats/StatsManager.h"

static constexpr const char* roomsKey = "AlreadyJoinedRoomIds";

bool MultiplayerManager::IsMultiplayerEnabled() {
    const StatsManager* stats = StatsManager::Find();
    return stats && stats->NumOfLevelsCompleted() >= LEVEL_NUMBER_WHEN_TO_ENABLE;
}

std::string MultiplayerManager::NewRoomName(const Match& match) {
    return Text(match.opponent, "_", match.self, "_", match.levelIndex, "_", static_cast<int>(match.mode), "_",
                match.allowsPowerups ? "True" : "False", "_", 1 + Random::Below(99999));
}

bool MultiplayerManager::HasAlreadyJoinedRoom(const std::string& roomId) {
    return std::ranges::count(RemoteValues::Split(QXPrefs::GetString(roomsKey)), roomId) > 0;
}

void MultiplayerManager::RememberRoom(const std::string& roomId) {
    const std::string rooms = QXPrefs::GetString(roomsKey);
    QXPrefs::SetString(roomsKey, rooms.empty() ? roomId : Text(rooms, ",", roomId));
    QXPrefs::Save();
}

void MultiplayerManager::ForgetRooms() {
    QXPrefs::SetString(roomsKey, "");
    QXPrefs::Save();
}
