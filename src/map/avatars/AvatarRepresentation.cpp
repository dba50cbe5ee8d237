#include "map/avatars/AvatarRepresentation.h"

#include <algorithm>

#include "core/tween/MyTween.h"
#include "map/avatars/MapAvatars.h"
#include "ports/Port.h"
#include "ports/SocialPort.h"

REGISTER(AvatarRepresentation);

void AvatarRepresentation::Describe(Class<AvatarRepresentation>& c) {
    c.Field("texture", &AvatarRepresentation::texture);
    c.Field("frame", &AvatarRepresentation::frame);
}

void AvatarRepresentation::SetFacebookId(const std::string& userId) {
    if (userId.empty() || userId == fbid) return;
    const Handle<AvatarRepresentation> self = *this;
    Port<SocialPort>::Get().GetFacebookProfilePicture(userId, [self, userId](bool hasCome, const Image& picture) {
        if (!hasCome || !self) return;
        self->fbid = userId;
        self->texture->image = picture;
    });
}

Vec2 AvatarRepresentation::CheckForFlippingAvatarPosition(Vec2 place) {
    constexpr float edge = 860;
    constexpr float step = 15;
    constexpr int frontDepth = 99;
    const float side = place.x > edge ? -1 : 1;
    for (Sprite* part : {frame.Get(), texture.Get()}) {
        const Vec2 aside = part->Host().Position();
        part->Host().SetPosition({side * std::abs(aside.x), aside.y});
    }
    frame->depth = frontDepth;
    texture->depth = frontDepth + 1;

    const MapAvatars* others = Host().GetInParents<MapAvatars>();
    const auto isTaken = [&](const Handle<AvatarRepresentation>& other) {
        return other && other.Get() != this && other->Host().IsActive() && other->Host().Position() == place;
    };
    while (others && std::ranges::any_of(others->Avatars(), isTaken)) {
        place += {side * step, step};
        frame->depth -= 2;
        texture->depth -= 2;
    }
    return place;
}

void AvatarRepresentation::MoveTo(Vec2 place, float delay, Ease ease, const std::function<void()>& onComplete) {
    MyTween::MoveTo(
        *this, CheckForFlippingAvatarPosition(place), 2,
        {.delay = delay, .ease = ease, .OnComplete = onComplete, .coordinateSystem = CoordinateSystem::Local});
}

void AvatarRepresentation::SetLocalPositionAndCheckForFlipping(Vec2 place) {
    Host().SetPosition(CheckForFlippingAvatarPosition(place));
}
