// Lets the pattern of a tiled picture flow without end: water, clouds, the light on a ribbon. It begins anywhere, so
// that neighbours differ.
#include <cmath>

#include "engine/base/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/time/Clock.h"

namespace {

class UITextureAnimation : public Component {
  public:
    void OnCreate() override {
        picture = Host().Get<Sprite>();
        shift = {Random::Value(), Random::Value()};
    }

    void OnUpdate() override {
        const Picture* tile = picture ? picture->image.Get() : nullptr;
        if (!tile) return;
        shift += uvSpeed * Clock::Delta();
        shift = {std::fmod(shift.x, 1.0f), std::fmod(shift.y, 1.0f)};
        // Only along the ways that it flows does the pattern leave its place.
        picture->scroll = {uvSpeed.x == 0 ? 0 : -shift.x * tile->size.x, uvSpeed.y == 0 ? 0 : -shift.y * tile->size.y};
    }

    static void Describe(Class<UITextureAnimation>& c) { c.Field("uvSpeed", &UITextureAnimation::uvSpeed); }

  private:
    Vec2 uvSpeed;  // in tiles a second: the pattern runs the other way, as if one went along it
    Vec2 shift;
    Handle<Sprite> picture;
};
REGISTER(UITextureAnimation);

}  // namespace
