/*
 * Keeps the avatars of the player and of friends on one map, made from one template and held by
 * handle. The player's is made on first use, and logging out rebuilds the list with that one
 * alone. ShowFriends finds a friend's avatar again by its object name, so repeated calls move or
 * hide it instead of adding another.
 */
#include "map/avatars/MapAvatars.h"

#include <algorithm>

#include "core/GameConstants.h"
#include "core/messages/NotificationCenter.h"
#include "engine/object/Template.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"

REGISTER(MapAvatars);

AvatarRepresentation* MapAvatars::Make() {
    Object* made = Template::Make("map/Avatar", &Host());
    if (!made) return nullptr;
    made->SetActive(true);
    avatars.emplace_back(made->Get<AvatarRepresentation>());
    return avatars.back().Get();
}

AvatarRepresentation& MapAvatars::Player() {
    if (!player) {
        player = Make();
        player->Host().SetName("player");
        player->SetFacebookId(Port<SocialPort>::Get().UserId());
    }
    return *player;
}

void MapAvatars::OnStart() {
    NotificationCenter::AddListener({this, &MapAvatars::OnLoggedIn}, NotificationType::FB_LoggedIn);
    NotificationCenter::AddListener({this, &MapAvatars::OnLoggedOut}, NotificationType::FB_LoggedOut);
}

void MapAvatars::OnLoggedIn() { Player().SetFacebookId(Port<SocialPort>::Get().UserId()); }

void MapAvatars::OnLoggedOut() {
    // Place and visibility are read before the old avatars go, then given to the fresh one that
    // Player makes once its handle is cleared.
    const Vec2 place = Player().Host().Position();
    const bool isShown = Player().Host().IsActiveSelf();
    for (const auto& avatar : avatars) {
        if (avatar) avatar->Destroy();
    }
    avatars.clear();
    player = nullptr;
    Player().Host().SetPosition(place);
    Player().Host().SetActive(isShown);
}

void MapAvatars::ShowFriends(const std::vector<FriendMapPosition>& friends, const PlaceOfNode& placeOf) {
    // Dead handles go first, as the search below dereferences what it finds.
    std::erase_if(avatars, [](const auto& avatar) { return !avatar; });
    for (const FriendMapPosition& known : friends) {
        if (known.facebookId.empty()) continue;
        // The name is set at once, whereas FacebookId stays empty until the picture has come.
        const auto isTheirs = [&](const auto& avatar) { return avatar->Host().Name() == known.facebookId; };
        const auto found = std::ranges::find_if(avatars, isTheirs);
        const auto place = placeOf(std::min(known.level + 1, GameConstants::NUM_OF_NODES() - 1));
        // A friend without a place is hidden if there already, and not made if new.
        AvatarRepresentation* avatar = found != avatars.end() ? found->Get() : place ? Make() : nullptr;
        if (!avatar) continue;
        avatar->Host().SetName(known.facebookId);
        avatar->SetFacebookId(known.facebookId);
        avatar->Host().SetActive(place.has_value());
        if (place) avatar->SetLocalPositionAndCheckForFlipping(*place);
    }
}
