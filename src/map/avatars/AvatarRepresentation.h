// Somebody's picture beside the level that they have reached.
#pragma once

#include <string>

#include "core/tween/Easing.h"
#include "engine/draw/Sprite.h"

class MapAvatars;

class AvatarRepresentation : public Component {
  public:
    // From the template. They hide no level: neither their own nor one beside it.
    Handle<Sprite> texture;
    Handle<Sprite> frame;

    // Asks for the picture; a failed request is repeated by the next call.
    void SetFacebookId(const std::string& userId);
    const std::string& FacebookId() const { return fbid; }

    void MoveTo(Vec2 place, float delay, Ease ease = Ease::easeOutCubic, const std::function<void()>& onComplete = {});
    void SetLocalPositionAndCheckForFlipping(Vec2 place);
    // Above the level or at one of its sides, and behind those who stand there already.
    Vec2 CheckForFlippingAvatarPosition(Vec2 place);

    static void Describe(Class<AvatarRepresentation>& c);

  private:
    std::string fbid;
};
