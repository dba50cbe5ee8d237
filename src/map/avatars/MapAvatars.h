// Everybody who stands on the map: the player, and the friends who play.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "levels/MapStatus.h"
#include "map/avatars/AvatarRepresentation.h"

class MapAvatars : public Component {
  public:
    std::vector<Vec2> levels;  // all places on this map

    AvatarRepresentation& Player();
    const std::vector<Handle<AvatarRepresentation>>& Avatars() const { return avatars; }

    // Who isn't on this map has no place.
    using PlaceOfNode = std::function<std::optional<Vec2>(int node)>;
    void ShowFriends(const std::vector<FriendMapPosition>& friends, const PlaceOfNode& placeOf);

    void OnStart() override;

  private:
    AvatarRepresentation* Make();
    void OnLoggedIn();
    void OnLoggedOut();

    Handle<AvatarRepresentation> player;
    std::vector<Handle<AvatarRepresentation>> avatars;
};
