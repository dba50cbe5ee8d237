// Lets all pictures from its object down lose their tint and take on their own colours.
#include "engine/draw/Sprite.h"
#include "engine/time/Clock.h"

namespace {

class ButtonColorLerp : public Component {
  public:
    void OnUpdate() override { Approach(Host(), Clock::Delta() * speed); }
    static void Describe(Class<ButtonColorLerp>& c) { c.Field("speed", &ButtonColorLerp::speed); }

  private:
    static void Approach(const Object& object, float share) {
        if (!object.IsActive()) return;
        if (auto* sprite = object.Get<Sprite>()) sprite->color = Lerp(sprite->color, Color{}, share);
        for (const Object* child : object.Children()) Approach(*child, share);
    }

    float speed = 1;  // the share of the way in a second
};
REGISTER(ButtonColorLerp);

}  // namespace
