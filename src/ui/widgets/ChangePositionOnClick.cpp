// A tap on its object brings another one there: a mark beside what was chosen.
#include "engine/object/Object.h"

namespace {

class ChangePositionOnClick : public Component {
  public:
    void OnClick() {
        if (target) target->SetWorldPosition(Host().ToWorld(offset));
    }
    static void Describe(Class<ChangePositionOnClick>& c) {
        c.Field("offset", &ChangePositionOnClick::offset);
        c.Field("target", &ChangePositionOnClick::target);
        c.Handler("OnClick", &ChangePositionOnClick::OnClick);
    }

  private:
    Vec2 offset;  // from the tapped object, in its units
    Handle<Object> target;
};
REGISTER(ChangePositionOnClick);

}  // namespace
