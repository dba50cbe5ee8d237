// Which friends are playing now. Whoever asks counts as playing, too.
#pragma once

#include "social/questions/Scripts.h"

struct FriendOnlineStatus {
    std::string id;  // on the game server
    std::string facebookId;
    bool isOnline = false;
    std::string language;
};
Question<std::vector<FriendOnlineStatus>> UpdateOnlineStatus(const std::string& userId, const std::string& friendIds);
