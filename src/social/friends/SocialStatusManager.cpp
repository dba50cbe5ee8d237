/*
 * Asks at intervals which friends are online and posts the whole list after each answer, plus a
 * second notice for those who have newly come. Take finds the newcomers by comparing the answer
 * with online, which holds the friends already announced. Poll asks only with internet and a user
 * id, and doesn't wait for the answer before its pause begins.
 */
#include "social/friends/SocialStatusManager.h"

#include <algorithm>

#include "core/messages/NotificationCenter.h"
#include "core/net/ConnectivityPollManager.h"
#include "social/account/SocialManager.h"

REGISTER(SocialStatusManager);

void SocialStatusManager::OnStart() { Start(Poll()); }

Routine SocialStatusManager::Poll() {
    while (true) {
        if (ConnectivityPollManager::HasInternet() && !SocialManager::ServerUserId().empty()) {
            const std::string& friends = SocialManager::Instance()->FriendIds();
            Ask<std::vector<FriendOnlineStatus>>(*this, UpdateOnlineStatus(SocialManager::ServerUserId(), friends),
                                                 [this](auto answer) {
                                                     // A failed question leaves latest and online as they
                                                     // were, so nobody seems to have gone away.
                                                     if (answer) Take(std::move(*answer));
                                                 });
        }
        co_await RealSeconds(UPDATE_ONLINE_STATUS_DELAY);
    }
}

void SocialStatusManager::Take(std::vector<FriendOnlineStatus> friends) {
    std::ranges::stable_partition(friends, &FriendOnlineStatus::isOnline);
    std::vector<FriendOnlineStatus> newcomers;
    for (const FriendOnlineStatus& one : friends) {
        // Who speaks another language now is announced anew.
        const auto isSame = [&one](const FriendOnlineStatus& other) {
            return other.facebookId == one.facebookId && other.language == one.language;
        };
        if (!one.isOnline) {
            std::erase_if(online, isSame);
        } else if (std::ranges::none_of(online, isSame)) {
            // A friend online in two answers running is found in online the second time and isn't
            // announced again.
            newcomers.push_back(one);
            online.push_back(one);
        }
    }
    // Moved only after the loop, which still reads friends.
    latest = std::move(friends);
    NotificationCenter::Post(NotificationType::RefreshFriendsListForMultiplayer, *latest);
    if (!newcomers.empty()) NotificationCenter::Post(NotificationType::NewFriendsOnline, newcomers);
}
