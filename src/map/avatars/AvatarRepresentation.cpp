/*
 * Puts somebody's picture beside a level and fetches it by user id. Moving at once and moving by
 * tween both go through CheckForFlippingAvatarPosition, which picks a side, layers frame and
 * picture, and steps away from avatars already there. It reads levels and avatars from the
 * MapAvatars above it.
 */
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
        // The answer may come after this object is gone, hence the handle. The id is kept only
        // together with its picture, or a failed request would look done.
        if (!hasCome || !self) return;
        self->fbid = userId;
        self->texture->image = picture;
    });
}

// How far the picture there stays clear of the nearest other level; below 0 it hides some of it.
static float RoomAround(Vec2 picture, Vec2 place, const std::vector<Vec2>& levels) {
    constexpr Vec2 needed{108, 118};
    // A level 100 to the right and 50 up gives max(100 - 108, 50 - 118) = -8. Starting from 0
    // makes all clear spots equal.
    float room = 0;
    for (const Vec2 level : levels) {
        const Vec2 way = level - picture;
        if (level != place) room = std::min(room, std::max(std::abs(way.x) - needed.x, std::abs(way.y) - needed.y));
    }
    return room;
}

Vec2 AvatarRepresentation::CheckForFlippingAvatarPosition(Vec2 place) {
    constexpr Vec2 asides[] = {{0, 136}, {60, 100}, {-60, 100}};
    constexpr float edge = 860;
    constexpr float step = 15;
    constexpr int frontDepth = 99;
    const float side = place.x > edge ? -1 : 1;
    const MapAvatars* others = Host().GetInParents<MapAvatars>();
    // On a tie the first wins, so the picture goes above unless a side hides less.
    const Vec2 aside = *std::ranges::max_element(
        asides, {}, [&](Vec2 one) { return others ? RoomAround(place + one, place, others->levels) : 0; });
    // Before the frame moves, since the offset is measured from the frame's old place.
    texture->Host().SetPosition(texture->Host().Position() - frame->Host().Position() + aside);
    frame->Host().SetPosition(aside);
    frame->depth = frontDepth;
    texture->depth = frontDepth + 1;

    const auto isTaken = [&](const Handle<AvatarRepresentation>& other) {
        return other && other.Get() != this && other->Host().IsActive() && other->Host().Position() == place;
    };
    // With two others in the way the place ends 30 aside and 30 up, the frame at depth 95 and the
    // texture at 96.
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
