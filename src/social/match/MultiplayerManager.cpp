#include "social/match/MultiplayerManager.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/prefs/QXPrefs.h"
#include "core/settings/RemoteValues.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "player/stats/StatsManager.h"
#include "ports/ModalDialogInfo.h"
#include "social/account/SocialManager.h"
#include "ui/text/Localization.h"
#include "ui/text/StringExtension.h"

static constexpr const char* roomsKey = "AlreadyJoinedRoomIds";

bool MultiplayerManager::IsMultiplayerEnabled() {
    return StatsManager::NumOfLevelsCompleted() >= LEVEL_NUMBER_WHEN_TO_ENABLE;
}

std::string MultiplayerManager::NewRoomName(const Match& match) {
    return Text(match.opponent, "_", match.self, "_", match.levelIndex, "_", static_cast<int>(match.mode), "_",
                match.allowsPowerups ? "True" : "False", "_", 1 + Random::Below(99999));
}

std::string MultiplayerManager::OpponentName(const std::string& facebookId) {
    const std::string name = SocialManager::Instance()->GetFriendFirstNameForId(facebookId);
    return name.empty() ? Localization::Get("multiplayer.randomOpponent") : StringExtension::ToUpper(name);
}

void MultiplayerManager::Tell(MatchTrouble trouble, const std::string& about, const std::function<void()>& onClose) {
    static constexpr std::string_view keys[] = {"otherForfeit",  "youForfeit", "otherPlayerGotBoredWaiting",
                                                "roomDestroyed", "error",      "differentLanguagesError"};
    const std::string key = Text("multiplayer.", keys[static_cast<int>(trouble)]);
    NotificationCenter::Post(NotificationType::UI_ShowModalDialog,
                             ModalDialogInfo{.titleKey = key + ".title",
                                             .textKey = Format(Localization::Get(key + ".text"), {about}),
                                             .onOk = onClose,
                                             .onCancel = onClose});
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
