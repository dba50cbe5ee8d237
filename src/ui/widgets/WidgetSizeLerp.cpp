// Lets a picture grow from nothing to its size when it is first shown, and follow from then on.
#include <algorithm>
#include <cmath>

#include "engine/draw/Sprite.h"
#include "engine/time/Clock.h"

namespace {

class WidgetSizeLerp : public Component {
  public:
    void OnEnable() override {
        widget = Host().Get<Sprite>();
        if (!widget) return;
        target = widget->Size();
        ShowOrigin();
    }

    void OnUpdate() override {
        if (!widget) return;
        const Vec2 way = target - origin;
        const bool isThere = way.x * way.x + way.y * way.y < 0.1f;
        origin = isThere ? target : Lerp(origin, target, Clock::Delta() * speed);
        ShowOrigin();
    }

    // Hidden while it grows, it still knows how large it is to become.
    void OnDisable() override {
        if (widget) widget->size = target;
    }

    static void Describe(Class<WidgetSizeLerp>& c) { c.Field("speed", &WidgetSizeLerp::speed); }

  private:
    // In whole units. Zero would mean the picture's own size.
    void ShowOrigin() { widget->size = {std::max(std::trunc(origin.x), 1.0f), std::max(std::trunc(origin.y), 1.0f)}; }

    float speed = 1;  // the share of the way in a second
    Handle<Sprite> widget;
    Vec2 origin;
    Vec2 target;
};
REGISTER(WidgetSizeLerp);

}  // namespace
