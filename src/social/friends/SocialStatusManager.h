// Which friends are playing right now.
#pragma once

#include <optional>
#include <vector>

#include "core/SingleInstance.h"
#include "social/questions/UpdateOnlineStatus.h"

class SocialStatusManager : public SingleInstance<SocialStatusManager> {
  public:
    static constexpr double UPDATE_ONLINE_STATUS_DELAY = 10;  // seconds

    // The latest answer, those online first; none before the first one.
    const std::optional<std::vector<FriendOnlineStatus>>& CachedFriendsOnlineStatus() const { return latest; }

    void OnStart() override;
    void Take(std::vector<FriendOnlineStatus> friends);

  private:
    Routine Poll();

    std::optional<std::vector<FriendOnlineStatus>> latest;
    std::vector<FriendOnlineStatus> online;  // who has been announced, and not been away since
};
