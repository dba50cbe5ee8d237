/*
 * Sends the player's id with those of the friends and reads back who of them is online, and in
 * which language.
 */
#include "social/questions/UpdateOnlineStatus.h"

#include <nlohmann/json.hpp>

#include "engine/base/Json.h"

static std::optional<std::vector<FriendOnlineStatus>> ReadStatuses(const std::string& body) {
    std::vector<FriendOnlineStatus> friends;
    const Json answer = ParseJson(body);
    // The parsed answer needs its name above: at() gives a reference into it, and a temporary
    // could be gone before the loop starts.
    for (const Json& one : answer.at("friendsStatus")) {
        friends.push_back({.id = one.value("id", ""),
                           .facebookId = one.value("facebookId", ""),
                           .isOnline = one.value("isOnline", false),
                           .language = one.value("language", "")});
    }
    return friends;
}

Question<std::vector<FriendOnlineStatus>> UpdateOnlineStatus(const std::string& userId, const std::string& friendIds) {
    return {.page = DbScript("UpdateOnlineStatus.php"),
            .fields = {{"userId", userId}, {"friendIds", friendIds}},
            .read = ReadStatuses};
}
